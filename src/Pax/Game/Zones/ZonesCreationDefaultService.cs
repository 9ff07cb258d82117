using Pax.Engine;

namespace Torvane.Zones;

/// <summary>Makes the zones of a scene that was just loaded from the views that stand in it.</summary>
public sealed class ZonesCreationDefaultService(IZonesSystem zones, IZonesInSceneService scene, World world)
{
    public void Create()
    {
        foreach (var view in scene.FindZoneViewsInScene())
        {
            view.Initialize();
            if (zones.Create(view.Id, view.TemplateId) is not { } zone)
            {
                world.Log.Error($"Failed to create controller for zone view {view.Id}");
                continue;
            }
            // What has grown meanwhile stays so when the scene is opened again.
            zone.model.level = Math.Max(zone.model.level, view.InitialLevel);
            zone.BindView(view);
        }
    }
}

/// <summary>Links the zones as their views stand in each other.</summary>
public sealed class ZonesHierarchyDefaultService(IZonesSystem zones)
{
    public void ResolveHierarchy()
    {
        foreach (var zone in zones.Find(_ => true))
        {
            if (zone.baseView?.ParentZoneView is { } parentView)
                zones.FindFirst(other => other.baseView == parentView)?.Hierarchy.Add(zone);
            if (!zone.model.template.manualLoad) zone.ShowViewCurrentLevel();
        }
    }
}
