using System.Numerics;
using Autofac;
using Pax.Engine;
using Torvane.Pools;

namespace Torvane.Zones;

/// <summary>
/// Plain zones, where no game says otherwise: all that stand in the scene as a <see cref="ZoneView"/>. Only the rows of their kinds
/// come from the game, and the template of what floats over whoever works.
/// </summary>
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

/// <summary>The building site itself is all that is seen of a build.</summary>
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

/// <summary>Whatever its template shows, for as long as the work lasts.</summary>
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
        _pool.Spawn() ?? throw new InvalidOperationException($"Nothing can float over whoever works without the template {viewTemplate}");

    public void Despawn(ITimedJobView view)
    {
        if (view is TimedJobDefaultView known) _pool.Despawn(known);
    }
}
