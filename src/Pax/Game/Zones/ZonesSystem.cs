using Pax.Engine;

namespace Torvane.Zones;

/// <summary>Creates, finds and advances the zones of the open city. Lists are in the order in which the zones were created.</summary>
public interface IZonesSystem : IDisposable
{
    void Tick(float deltaTime);

    /// <summary>Creates a zone, or returns the existing one with this id. Null if the id is empty or the tables lack the template.</summary>
    ZoneController? Create(string? id, string templateId);
    void Remove(string id);

    ZoneController? Find(string? id);
    List<ZoneController> Find(Predicate<ZoneController> filter);
    ZoneController? FindFirst(Predicate<ZoneController> filter);
    List<T> Find<T>(Predicate<T> filter) where T : ZoneController;
    T? FindFirst<T>(Predicate<T> filter) where T : ZoneController;

    /// <summary>
    /// All zones of a type. The list is cached until a zone is added or removed, so that this can be called in every frame. Don't change it.
    /// </summary>
    List<T> All<T>() where T : ZoneController;
}

public sealed class ZonesSystem(IZoneModelFactory models, IZoneControllerFactory controllers, World world) : IZonesSystem
{
    private readonly LiveList<ZoneController> _zones = new();
    private readonly Dictionary<string, ZoneController> _byId = [];
    private readonly Dictionary<Type, object> _byType = [];

    /// <summary>Advances all zones. An exception in one is logged, and the others go on.</summary>
    public void Tick(float deltaTime) => _zones.Each(world.Log, deltaTime, static (zone, seconds) =>
    {
        if (!zone.IsDisposed) zone.Tick(seconds);
    }, "Zone");

    public ZoneController? Create(string? id, string templateId)
    {
        if (string.IsNullOrEmpty(id)) return null;
        if (_byId.TryGetValue(id, out var known)) return known;
        if (models.Create(id, templateId) is not { } model) return null;
        if (controllers.Create(model) is not { } zone) return null;
        zone.Initialize();
        _zones.Add(zone);
        _byId.Add(id, zone);
        _byType.Clear();
        return zone;
    }

    public void Remove(string id)
    {
        if (!_byId.Remove(id, out var zone)) return;
        _zones.Remove(zone);
        _byType.Clear();
        zone.Dispose();
    }

    public ZoneController? Find(string? id) => id is null ? null : _byId.GetValueOrDefault(id);
    public List<ZoneController> Find(Predicate<ZoneController> filter) => Find<ZoneController>(filter);
    public ZoneController? FindFirst(Predicate<ZoneController> filter) => FindFirst<ZoneController>(filter);

    public List<T> Find<T>(Predicate<T> filter) where T : ZoneController
    {
        var found = new List<T>();
        foreach (var zone in _zones)
            if (zone is T match && filter(match)) found.Add(match);
        return found;
    }

    public T? FindFirst<T>(Predicate<T> filter) where T : ZoneController
    {
        foreach (var zone in _zones)
            if (zone is T match && filter(match)) return match;
        return null;
    }

    public List<T> All<T>() where T : ZoneController
    {
        if (_byType.TryGetValue(typeof(T), out var known)) return (List<T>)known;
        var all = Find<T>(_ => true);
        _byType[typeof(T)] = all;
        return all;
    }

    public void Dispose()
    {
        _zones.Each(world.Log, 0, static (zone, _) => zone.Dispose(), "The end of zone");
        _zones.Clear();
        _byId.Clear();
        _byType.Clear();
    }
}
