using System.Numerics;
using Autofac;
using Pax.Engine;
using Torvane.Pools;

namespace Torvane.Zones;

/// <summary>
/// Registers simple defaults for zones in a game that has no classes of its own for them. Zones are all <see cref="ZoneView"/> components in the
/// scene. The game has to register an <see cref="IZoneStaticModelsService"/>.
/// </summary>
/// <param name="jobViewTemplate">Name of the template that is shown over a running job.</param>
/// <param name="container">The parent object of the views over running jobs.</param>
public sealed class ZonesGameDefaultInstaller(string jobViewTemplate, SceneObject container) : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<ZoneModelDefaultFactory>().As<IZoneModelFactory>().SingleInstance();
        builder.RegisterType<ZoneControllerDefaultFactory>().As<IZoneControllerFactory>().SingleInstance();
        builder.RegisterType<ZonesInSceneDefaultService>().As<IZonesInSceneService>().SingleInstance();
        builder.RegisterType<ZoneBuildJobViewsDefaultPool>().As<IZoneBuildJobViewsPool>().SingleInstance();
        builder.Register(_ => new TimedJobViewsDefaultPool(jobViewTemplate, container)).As<ITimedJobViewsPool>().SingleInstance();
    }
}

/// <summary>Finds the row of the zones table for a kind of zone.</summary>
public interface IZoneStaticModelsService { ZoneStaticModel? FindZoneStaticModel(string templateId); }

public sealed class ZoneModelDefaultFactory(IZoneStaticModelsService staticModelsService) : IZoneModelFactory
{
    public ZoneModel? Create(string id, string templateId) =>
        staticModelsService.FindZoneStaticModel(templateId) is { } template ? new ZoneModel(id, template) : null;
}

public sealed class ZoneControllerDefaultFactory(Services services) : IZoneControllerFactory
{
    public ZoneController Create(ZoneModel model)
    {
        var zone = new ZoneController(model);
        services.Fill(zone);
        return zone;
    }
}

public sealed class ZonesInSceneDefaultService(World world) : IZonesInSceneService
{
    public IReadOnlyList<IZoneView> FindZoneViewsInScene() => world.Scenes.FindAll<ZoneView>();
}

/// <summary>Shows nothing of a construction's progress, since the zone's own model shows the building site.</summary>
public sealed class ZoneBuildJobDefaultView : IZoneBuildJobView
{
    public void BindTo(ZoneController zone) { }
    public void ShowSpeed(int speedLevel) { }
    public void ShowProgress(float progress) { }
    public void ShowRemainingTime(float seconds) { }
}

public sealed class ZoneBuildJobViewsDefaultPool : IZoneBuildJobViewsPool
{
    public IZoneBuildJobView Spawn() => new ZoneBuildJobDefaultView();
    public void Despawn(IZoneBuildJobView view) { }
}

/// <summary>The view over a running job. It is a copy of the game's template, and doesn't change with the progress.</summary>
public sealed class TimedJobDefaultView : Component, ITimedJobView
{
    public Vector3 Position { get => Object.Position; set => Object.Position = value; }
    public void ShowStart() { }
    public void ShowProgress(float progress) { }
    public void ShowFinish() { }
}

public sealed class TimedJobViewsDefaultPool(string viewTemplate, SceneObject container) : ITimedJobViewsPool
{
    private readonly InternalPool<TimedJobDefaultView> _pool = new(viewTemplate, container, initialSize: 0);

    public ITimedJobView Spawn() =>
        _pool.Spawn() ?? throw new InvalidOperationException($"The template {viewTemplate}, which is shown over running jobs, doesn't exist");

    public void Despawn(ITimedJobView view)
    {
        if (view is TimedJobDefaultView known) _pool.Despawn(known);
    }
}
