using Pax.Engine;
using Torvane.Pools;

namespace Torvane.Pax.Game;

/// <summary>
/// Shows how new papers and goods reach their shelf: in a box on its conveyor belt. They are added to the shelf when they arrive there.
/// </summary>
public sealed class SuppliesBoxSpawnService(SceneObject scene, IZonesSystem zones) : ISuppliesBoxEventsListener
{
    private readonly InternalPool<SuppliesBoxView> _boxes = CreatePool(scene);
    private readonly List<SuppliesBoxView> _travelling = [];

    /// <summary>The shelf for each kind of paper and goods, by the id of the paper or goods. Null until it is first used.</summary>
    private Dictionary<string, GeneratorZoneController>? _shelves;

    /// <summary>
    /// Puts an empty box on the conveyor belt of this shelf. The caller fills it with <see cref="SuppliesBoxView.AddContent"/>. Returns null if the
    /// zone has no belt.
    /// </summary>
    public SuppliesBoxView? SpawnBox(string zoneId)
    {
        if ((zones.Find(zoneId) as PaxZoneController)?.View?.Belt is not { } belt || _boxes.Spawn() is not { } box) return null;
        _travelling.Add(box);
        box.StartAnimation(belt.SpawnPosition, belt.TrapDoorAnimator, this);
        return box;
    }

    /// <summary>Removes all boxes. Papers that are still in them are lost.</summary>
    public void Dispose()
    {
        foreach (var box in _travelling) _boxes.Despawn(box);
        _travelling.Clear();
        _shelves = null;
    }

    /// <summary>Lets the papers fly from the box to their shelf.</summary>
    public void OnSuppliesBoxOpened(SuppliesBoxView box)
    {
        foreach (var content in box.ContentData)
        {
            if (zones.Find(content.zoneId) is not PaxZoneController zone) continue;
            zone.StorageBubbles.GrabDocumentsSequence(content.supplyId, box.PapersPoint, PaxZoneController.DefaultBubble,
                whenThere: () => Shelves.GetValueOrDefault(content.supplyId)?.TryAddSuppliesToShelf(content.supplyId, content.amount));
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
        {
            if (shelves.TryAdd(shelf.DocumentId, shelf)) continue;
            var first = shelves[shelf.DocumentId];
            scene.World.Log.Error($"{shelf} makes {shelf.DocumentId}, but {first} already does: there must be one shelf for each");
        }
        return shelves;
    }

    private static InternalPool<SuppliesBoxView> CreatePool(SceneObject scene)
    {
        scene.World.Templates.Add(SuppliesBoxView.Template, SuppliesBoxView.Build);
        return new InternalPool<SuppliesBoxView>(SuppliesBoxView.Template, scene.AddChild("SuppliesBoxViews"), 3);
    }
}
