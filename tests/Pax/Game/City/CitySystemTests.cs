using System.Numerics;
using Torvane.Cameras;
using Torvane.Core;
using Torvane.Pax.Game.City;

namespace Pax.Tests.Game;

public sealed class CitySystemTests : IDisposable
{
    private readonly Practice _practice = new();
    private readonly CitySystem _city;

    public CitySystemTests() => _city = _practice.Get<CitySystem>();

    public void Dispose() => _practice.Dispose();

    private int Models => _practice.World.Stage.Models.Count;

    private void LoadCity(int number)
    {
        _practice.World.Loop.Start(() => _city.LoadCity(number));
        _practice.World.Play(1);
    }

    [Fact]
    public void Loading_an_unknown_city_changes_nothing_and_the_game_goes_on_after_the_city_is_closed()
    {
        LoadCity(7);
        Assert.Equal(1, _city.CurrentLoadedCity);
        Assert.Equal(["No CityController for city 7. Ignoring LoadCity."], _practice.Problems);

        _practice.Problems.Clear();
        _practice.World.Loop.Start(_city.Dispose);
        _practice.World.Play(5);
        Assert.Equal(0, _city.CurrentLoadedCity);
        // People who were walking report that there is no ground any more.
        Assert.DoesNotContain(_practice.Problems, problem => problem.Contains("Exception"));
    }

    [Fact]
    public void Loading_the_same_city_again_removes_all_old_objects_and_resets_the_camera()
    {
        _practice.CloseMenus();
        var camera = _practice.Get<IPaxCameraService>();
        LoadCity(1);
        var modelsBefore = Models;
        for (var i = 0; i < 3; i++)
        {
            camera.CenterOnPoint(new Vector3(26, 0, 12), 0.1f, 0);
            LoadCity(1);
        }
        Assert.InRange(Models, modelsBefore - 50, modelsBefore + 50);
        Assert.Equal(0.5f, camera.ZoomFactor, 0.01f);
        Assert.InRange(Vector3.Distance(CityCamera.FirstView, camera.ViewportToWorldPoint(new Vector2(0.5f))), 0, 0.1f);
    }

    /// <summary>This happens when a restart begins while the game is still loading.</summary>
    [Fact]
    public void A_city_that_is_still_loading_is_dropped_when_another_load_or_the_end_of_the_game_begins()
    {
        _practice.Build("CONSULTATION_01", level: 2);
        _practice.World.Loop.Start(() => _city.LoadCity(1));
        LoadCity(1);
        Assert.Equal(1, CountCities());
        Assert.Equal(1, _city.CurrentLoadedCity);
        Assert.Equal(2, _practice.Zones.Find("CONSULTATION_01")!.model.level);

        _practice.World.Loop.Start(() => _city.LoadCity(1));
        _practice.World.Loop.Start(_city.Dispose);
        _practice.World.Play(1);
        Assert.Equal(0, CountCities());
        Assert.Equal(0, _city.CurrentLoadedCity);

        int CountCities() => _practice.World.Scenes.Open.Count(scene => scene.Name == CityScene.Name);
    }

    [Fact]
    public void The_save_contains_the_city_that_was_chosen_for_the_next_start_of_the_game_unless_it_is_unknown()
    {
        _city.SetCityToLoad(7);
        Assert.Equal(0, _city.CityToLoad);
        Assert.Equal("No city level 7 found.", Assert.Single(_practice.Problems));

        _practice.Get<PaxGameStaticModel>().cities.Add("OFFICE_02", new() { id = "OFFICE_02", sceneName = CityScene.Name });
        _city.SetCityToLoad(2);
        var save = _practice.Get<IPersistentModelGeneratorService<PaxGamePersistentModel>>().GeneratePersistentModel();
        Assert.Equal(2, save.cityLevel);
        Assert.True(_city.IsCurrentCity(1));
    }
}
