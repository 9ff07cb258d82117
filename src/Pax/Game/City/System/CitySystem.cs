using Autofac;
using Pax.Engine;
using Torvane.Cameras;
using Torvane.SceneFinder;

namespace Torvane.Pax.Game.City;

/// <summary>Opens and closes the city: a scene beside the game, with a controller for each zone that stands in it.</summary>
public sealed class CitySystem(
    World world, PaxGameStaticModel data, ZonesCreationDefaultService creation, ZonesHierarchyDefaultService hierarchy,
    IPaxCameraService camera, SceneFinderService finder, ITimeService time)
{
    private CityView? _view;

    /// <summary>The city that is open, counted from 1; 0 for none.</summary>
    public int CurrentLoadedCity { get; private set; }

    public static string IdOf(int number) => $"OFFICE_{number:00}";

    /// <summary>Zones get their records after it. Nothing is open when there is no such city.</summary>
    public async AsyncTask LoadCity(int number)
    {
        if (data.GetCity(IdOf(number)) is not { } city)
        {
            world.Log.Error($"No CityController for city {number}. Ignoring LoadCity.");
            return;
        }
        await Dispose();
        var loading = world.Scenes.LoadOverFrames(city.sceneName);
        await world.Loop.Until(() => loading.IsDone);
        if (loading.HasFailed) throw new InvalidOperationException($"The city {city.sceneName} can't be opened");
        CurrentLoadedCity = number;
        creation.Create();
        hierarchy.ResolveHierarchy();
        _view = finder.FindImplementationWithTag<CityView>(CityView.CITY_TAG);
        foreach (var element in _view?.TimeScheduledElements ?? []) time.Register(element);
        SetupCameraBounds();
        world.Paths.Rebuild();
    }

    /// <summary>Back to the first view.</summary>
    public void SetupCameraBounds() => _view?.SetupCameraBounds(camera);

    public async AsyncTask Dispose()
    {
        if (data.GetCity(IdOf(CurrentLoadedCity)) is not { } city) return;
        CurrentLoadedCity = 0;
        foreach (var element in _view?.TimeScheduledElements ?? []) time.Unregister(element);
        _view = null;
        world.Scenes.Close(city.sceneName);
        await world.Loop.NextFrame();
    }
}

public sealed class CityModule : GameModule
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<CitySystem>().SingleInstance();
        builder.JoinGame<CitySystem>(close: s => s.Dispose());
        builder.JoinSaveOverFrames<CitySystem>("cityLevel",
            (s, root) => root.cityLevel = s.CurrentLoadedCity, (s, root) => LoadSaved(s, root.cityLevel));
    }

    /// <summary>Whoever played on without a city would save a practice without rooms.</summary>
    private static async AsyncTask LoadSaved(CitySystem cities, int number)
    {
        await cities.LoadCity(number);
        if (cities.CurrentLoadedCity != number) throw new InvalidOperationException($"There is no city {number} for the practice");
    }
}
