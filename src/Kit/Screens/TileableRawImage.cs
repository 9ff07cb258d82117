using System.Numerics;
using Pax.Engine;

namespace Torvane.Pax.Game.UI.Utils;

/// <summary>A background of tiles that repeat in both directions, as often as the window has room for them.</summary>
public sealed class TileableRawImage : BackgroundParallax
{
    protected override Vector2 FindTiling(Vector2 stretch, Canvas? canvas) => stretch * BaseTile;
}
