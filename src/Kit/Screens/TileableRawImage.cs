using System.Numerics;
using Pax.Engine;

namespace Torvane.Pax.Game.UI.Utils;

/// <summary>Both sides get as many tiles as the window has room for.</summary>
public sealed class TileableRawImage : BackgroundParallax
{
    protected override Vector2 FindTiling(Vector2 stretch, Canvas? canvas) => stretch * BaseTile;
}
