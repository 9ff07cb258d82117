using System.Numerics;
using Pax.Engine;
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

    private void Open(int number)
    {
        _practice.World.Loop.Start(() => _city.LoadCity(number));
        _practice.World.Play(1);
    }

    [Fact]
    public void The_game_goes_on_without_a_city_and_one_that_does_not_exist_changes_nothing()
    {
        Open(7);
        Assert.Equal(1, _city.CurrentLoadedCity);
        Assert.Equal(["No CityController for city 7. Ignoring LoadCity."], _practice.Problems);

        _practice.Problems.Clear();
        _practice.World.Loop.Start(_city.Dispose);
        _practice.World.Play(5);
        Assert.Equal(0, _city.CurrentLoadedCity);
        // Whoever is on the way has lost the ground under his feet; that is all.
        Assert.DoesNotContain(_practice.Problems, problem => problem.Contains("Exception"));
    }

    [Fact]
    public void A_city_that_is_opened_again_and_again_leaves_nothing_behind_and_is_seen_from_the_start()
    {
        _practice.CloseMenus();
        var camera = _practice.Get<IPaxCameraService>();
        Open(1);
        var before = Models;
        for (var i = 0; i < 3; i++)
        {
            camera.CenterOnPoint(new Vector3(26, 0, 12), 0.1f, 0);
            Open(1);
        }
        Assert.InRange(Models, before - 50, before + 50);
        Assert.Equal(0.5f, camera.ZoomFactor, 0.01f);
        Assert.InRange(Vector3.Distance(CityCamera.FirstView, camera.ViewportToWorldPoint(new Vector2(0.5f))), 0, 0.1f);
    }

    /// <summary>As when a restart begins while the practice is still on its way.</summary>
    [Fact]
    public void Of_two_cities_asked_for_at_once_one_opens_and_none_that_is_closed_meanwhile()
    {
        _practice.Build("CONSULTATION_01", level: 2);
        _practice.World.Loop.Start(() => _city.LoadCity(1));
        Open(1);
        Assert.Equal((1, 1, 2), (Cities(), _city.CurrentLoadedCity, _practice.Zones.Find("CONSULTATION_01")!.model.level));

        _practice.World.Loop.Start(() => _city.LoadCity(1));
        _practice.World.Loop.Start(_city.Dispose);
        _practice.World.Play(1);
        Assert.Equal((0, 0), (Cities(), _city.CurrentLoadedCity));

        int Cities() => _practice.World.Scenes.Open.Count(scene => scene.Name == CityScene.Name);
    }

    [Fact]
    public void The_next_game_begins_in_the_city_that_was_chosen_if_there_is_one()
    {
        _city.SetCityToLoad(7);
        Assert.Equal((0, "No city level 7 found."), (_city.CityToLoad, Assert.Single(_practice.Problems)));
        _practice.Get<PaxGameStaticModel>().cities.Add("OFFICE_02", new() { id = "OFFICE_02", sceneName = CityScene.Name });
        _city.SetCityToLoad(2);
        Assert.Equal((2, true), (_practice.Get<IPersistentModelGeneratorService<PaxGamePersistentModel>>()
            .GeneratePersistentModel().cityLevel, _city.IsCurrentCity(1)));
    }
}
