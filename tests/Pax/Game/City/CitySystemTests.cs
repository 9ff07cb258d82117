using System.Numerics;
using Pax.Engine;
using Torvane.Cameras;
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
}
