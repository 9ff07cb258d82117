using System.Numerics;
using Pax.Engine;
using Torvane.Core.Audio;
using Torvane.Pax.Game.Audio;
using Torvane.UI;

namespace Torvane.Pax.Game;

/// <summary>
/// Keeps signs readable: of two that lie over each other on the screen the nearer one fades until there is room again, and none
/// looks out from under a counter, the bar or a folder. What can be pressed stays longest.
/// </summary>
public sealed class SignCrowd : Component, ILateFrame
{
    private const float SecondsBetween = 0.1f, FadeSeconds = 0.15f, SecondsBetweenSounds = 10;

    /// <summary>That two signs touch is no harm: they have round corners.</summary>
    private const float ShareWithOther = 0.15f;

    private readonly List<WorldSign> _signs = [];
    private readonly List<Rect> _taken = [];
    private int _covers;
    private double _nextLook, _nextSound;

    [Inject(Optional = true)] private readonly ISoundService? _sounds = null;

    /// <summary>Each may lie over the city now; none while it doesn't.</summary>
    public List<Func<Area?>> Covers { get; } = [];

    internal void Join(WorldSign sign) => _signs.Add(sign);
    internal void Leave(WorldSign sign) => _signs.Remove(sign);

    /// <summary>What pops up in sight rustles. In a busy practice not each paper does.</summary>
    internal void Rustle(WorldSign sign)
    {
        if (World.Clock.Time < _nextSound || World.MainCamera is not { IsLive: true } camera
            || !new Rect(Vector2.Zero, World.Screen.Size).Contains(camera.WorldToScreen(sign.Object.Position).AsVector2())) return;
        _nextSound = World.Clock.Time + SecondsBetweenSounds;
        _sounds?.PlaySound(PaxSounds.PAPER);
    }

    public void OnLateFrame(float seconds)
    {
        if (World.Clock.Time >= _nextLook)
        {
            _nextLook = World.Clock.Time + SecondsBetween;
            Look();
        }
        foreach (var sign in _signs) sign.FadeBy(seconds / FadeSeconds);
    }

    private void Look()
    {
        _taken.Clear();
        foreach (var cover in Covers)
            if (cover() is { Object.IsActive: true } area) _taken.Add(OnScreen(area));
        _covers = _taken.Count;
        foreach (var sign in _signs) sign.Spot = OnScreen(sign.Sheet);
        _signs.Sort(static (one, other) => one.Weight != other.Weight ? other.Weight.CompareTo(one.Weight)
            : one.Spot.Y != other.Spot.Y ? other.Spot.Y.CompareTo(one.Spot.Y) : one.GivesWay.CompareTo(other.GivesWay));
        foreach (var sign in _signs)
        {
            sign.GivesWay = IsTaken(sign.Spot);
            if (!sign.GivesWay) _taken.Add(sign.Spot);
        }
    }

    private bool IsTaken(Rect place)
    {
        for (var i = 0; i < _taken.Count; i++)
            if (Overlap(_taken[i], place, i < _covers ? 0 : ShareWithOther)) return true;
        return false;
    }

    private static bool Overlap(Rect one, Rect other, float share)
    {
        var shared = Vector2.Min(one.Max, other.Max) - Vector2.Max(one.Min, other.Min);
        var least = share * Vector2.Min(one.Size, other.Size);
        return shared.X > least.X && shared.Y > least.Y;
    }

    private static Rect OnScreen(Area area)
    {
        var box = area.Rect;
        var (corner, opposite) = (area.ToScreen(box.Min), area.ToScreen(box.Max));
        var min = Vector2.Min(corner, opposite);
        return new Rect(min, Vector2.Max(corner, opposite) - min);
    }
}
