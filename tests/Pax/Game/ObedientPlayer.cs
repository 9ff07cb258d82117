using System.Numerics;
using Pax.Engine;
using Torvane.UI;

namespace Pax.Tests.Game;

/// <summary>A simulated player who taps what the running guide points at, with a pause between the taps.</summary>
public sealed class ObedientPlayer
{
    private readonly World _world;
    private readonly double _pause;
    private double _next;

    public ObedientPlayer(World world, double pause = 0.5)
    {
        _world = world;
        _pause = pause;
        world.WillStep += Act;
    }

    public bool IsAway { get; set; }

    /// <summary>The object that the guide allows him to tap now; null if there is none.</summary>
    public SceneObject? Wanted =>
        _world.Scenes.Find("Game")?.Services?.ResolveOptional<ISelectService>()?.ObjectNameFilter is { Length: > 0 } name
            && name != InputConstants.LOCK_ALL_FILTER ? _world.Scenes.FindObject(name) : null;

    private void Act()
    {
        if (IsAway) return;
        if (_world.Input.IsDown) _world.Input.Release();
        else if (_world.Clock.Time >= _next && Wanted is { } wanted)
        {
            _next = _world.Clock.Time + _pause;
            _world.Input.Move(PlaceOf(wanted));
            _world.Input.Press();
        }
    }

    private Vector2 PlaceOf(SceneObject thing)
    {
        if (thing.Area is { } area) return area.ToScreen(area.Rect.Center);
        var point = _world.MainCamera!.WorldToScreen(thing.ToWorld(new Vector3(1, 0.3f, 1.2f)));
        return new Vector2(point.X, point.Y);
    }
}
