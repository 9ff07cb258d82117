using System.Numerics;
using Pax.Engine;

namespace Torvane.Pax.Game.UI.Utils;

/// <summary>A background of equal tiles, which repeat side by side and one above the other as often as the window has room for them.</summary>
public sealed class TileableRawImage : BackgroundParallax
{
    protected override Vector2 FindTiling(Vector2 stretch, Canvas? canvas) => stretch * BaseTile;
}
