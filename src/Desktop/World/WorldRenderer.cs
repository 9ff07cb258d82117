using Pax.Engine;
using Raylib_cs;

namespace Pax.Desktop;

/// <summary>Draws the world as its main camera sees it.</summary>
internal sealed class WorldRenderer : IDisposable
{
    public void Draw(World world) => Raylib.ClearBackground(new Raylib_cs.Color(0xA9, 0xDC, 0xF2, 255));

    public void Dispose() { }
}
