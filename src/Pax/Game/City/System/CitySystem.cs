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
    private Scenes.Loading? _opening;
    private string _scene = "";

    /// <summary>The city that is open, counted from 1; 0 for none.</summary>
    public int CurrentLoadedCity { get; private set; }

    /// <summary>Where the player will find himself next time; 0 for the same city.</summary>
    public int CityToLoad { get; private set; }

    public static string IdOf(int number) => $"OFFICE_{number:00}";

    public CityStaticModel? FindCity(int number) => data.GetCity(IdOf(number));
    public bool IsCurrentCity(int number) => number == CurrentLoadedCity;

    /// <summary>Nothing keeps anybody out of a city, so there is none to be unlocked.</summary>
    public static bool IsCityUnlocked(int number) => true;
    public static bool CanUnlockCity(int number) => false;

    public void SetCityToLoad(int number)
    {
        if (FindCity(number) is null) world.Log.Error($"No city level {number} found.");
        else CityToLoad = number;
    }

    /// <summary>Opens a city with new zones, which get their saved records afterwards. Without such a city nothing changes.</summary>
    public async AsyncTask LoadCity(int number)
    {
        if (FindCity(number) is not { } city)
        {
            world.Log.Error($"No CityController for city {number}. Ignoring LoadCity.");
            return;
        }
        Close();
        _scene = city.sceneName;
        var opening = _opening = world.Scenes.LoadOverFrames(_scene);
        await world.Loop.Until(() => opening.IsDone);
        if (opening != _opening) throw new OperationCanceledException("The city was closed while it opened");
        if (opening.HasFailed) throw new InvalidOperationException($"The city {city.sceneName} can't be opened");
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
        if (_scene == "") return;
        Close();
        await world.Loop.NextFrame();
    }

    /// <summary>Also one that is still opening.</summary>
    private void Close()
    {
        foreach (var element in _view?.TimeScheduledElements ?? []) time.Unregister(element);
        if (_scene != "") world.Scenes.Close(_scene);
        _view = null;
        _opening = null;
        _scene = "";
        CurrentLoadedCity = 0;
    }
}
