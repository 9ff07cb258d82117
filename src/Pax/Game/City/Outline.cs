using System.Numerics;
using Pax.Engine;
using Torvane.UI;

namespace Torvane.Pax.Game.City;

/// <summary>
/// A soft, bright rim around a zone, or around the one that a tap would open. It runs along the tops of the walls, for as long as
/// there are any.
/// </summary>
public sealed class Outline : Component, IFrame
{
    private const double Thick = 0.17, Soft = 0.12, Air = 0.08;

    private readonly Model _rim = new() { CastsShadow = false };
    private (CityZone? Zone, bool HasWalls) _shown;
    private Vector2? _restingHand;

    /// <summary>The zone that has the rim; null for whichever lies under the hand.</summary>
    public CityZone? Zone { get; init; }

    public void OnFrame(float seconds)
    {
        var zone = Zone ?? FindUnderHand();
        var now = (zone, zone?.HasWalls == true);
        if (now == _shown) return;
        _shown = now;
        _rim.Mesh = zone is null ? null : Around(zone.Plot, zone.HasWalls);
        if (zone is not null) Object.Position = zone.Object.Position;
    }

    protected override void OnCreated() => Object.Add(_rim);

    /// <summary>A menu that comes or goes moves the city away under the hand: until that moves too, it means nothing there.</summary>
    private CityZone? FindUnderHand()
    {
        var hand = World.Input.Position;
        if (World.Pointer.Filter is FilteredInputModule { IsHeld: true }) _restingHand = hand;
        else if (_restingHand != hand) _restingHand = null;
        return _restingHand is null && World.Pointer.Target is { } target && target.Exists() ? target.GetAbove<CityZone>() : null;
    }

    private static Mesh Around(Plot plot, bool hasWalls) => Stock.Get("outline", s =>
    {
        foreach (var (color, grown) in (ReadOnlySpan<(Color, double)>)[(Paint.Glow("FFF3C4", 0), Soft), (Paint.Glow("FFC93C", 0), 0)])
        {
            var wide = Thick + grown;
            var up = grown > 0 ? 0 : 0.01;
            foreach (var side in Enum.GetValues<Side>())
            {
                var y = Air + up + (hasWalls ? Walls.HeightOf(plot, side) : 0);
                if (side is Side.North or Side.South)
                    s.Box(plot.Width / 2, y, side == Side.North ? 0 : plot.Depth, plot.Width + wide, 0.02, wide, color, 0);
                else s.Box(side == Side.West ? 0 : plot.Width, y, plot.Depth / 2, wide, 0.02, plot.Depth + wide, color, 0);
            }
        }
    }, (plot.Id, hasWalls));
}
