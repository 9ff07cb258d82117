using Pax.Engine;
using Torvane.Pools;

namespace Torvane.Pax.Game;

/// <summary>Sends what a shelf has made along its belt, and puts it on the shelf once it has got there.</summary>
public sealed class SuppliesBoxSpawnService(SceneObject scene, IZonesSystem zones) : ISuppliesBoxEventsListener
{
    private readonly InternalPool<SuppliesBoxView> _boxes = CreatePool(scene);
    private readonly List<SuppliesBoxView> _travelling = [];

    /// <summary>Each kind of paper is made on one shelf: the first one found.</summary>
    private Dictionary<string, GeneratorZoneController>? _shelves;

    /// <summary>None where there is no belt.</summary>
    public SuppliesBoxView? SpawnBox(string zoneId)
    {
        if ((zones.Find(zoneId) as PaxZoneController)?.View?.Belt is not { } belt || _boxes.Spawn() is not { } box) return null;
        _travelling.Add(box);
        box.StartAnimation(belt.SpawnPosition, belt.TrapDoorAnimator, this);
        return box;
    }

    /// <summary>Boxes on their way end with the city.</summary>
    public void Dispose()
    {
        foreach (var box in _travelling) _boxes.Despawn(box);
        _travelling.Clear();
        _shelves = null;
    }

    public void OnSuppliesBoxOpened(SuppliesBoxView box)
    {
        foreach (var content in box.ContentData)
        {
            if (zones.Find(content.zoneId) is not PaxZoneController zone) continue;
            zone.StorageBubbles.GrabDocumentsSequence(content.supplyId, box.PapersPoint, PaxZoneController.DefaultBubble,
                () => Shelves.GetValueOrDefault(content.supplyId)?.TryAddSuppliesToShelf(content.supplyId, content.amount));
        }
    }

    public void OnSuppliesBoxFell(SuppliesBoxView box)
    {
        _travelling.Remove(box);
        _boxes.Despawn(box);
    }

    private Dictionary<string, GeneratorZoneController> Shelves => _shelves ??= FindShelves();

    private Dictionary<string, GeneratorZoneController> FindShelves()
    {
        var shelves = new Dictionary<string, GeneratorZoneController>();
        foreach (var shelf in zones.All<GeneratorZoneController>())
            if (!shelves.TryAdd(shelf.DocumentId, shelf))
                scene.World.Log.Error($"{shelf} makes {shelf.DocumentId}, as another shelf does");
        return shelves;
    }

    private static InternalPool<SuppliesBoxView> CreatePool(SceneObject scene)
    {
        scene.World.Templates.Add(SuppliesBoxView.Template, SuppliesBoxView.Build);
        return new InternalPool<SuppliesBoxView>(SuppliesBoxView.Template, scene.AddChild("SuppliesBoxViews"), 3);
    }
}
