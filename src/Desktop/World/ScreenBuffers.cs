using System.Runtime.InteropServices;
using Raylib_cs;

namespace Pax.Desktop;

/// <summary>
/// Empties colours, depths and marks in one go. The window library leaves the marks alone, which lie between the depths: without a
/// graphics card, writing round them took a third of the work for a picture.
/// </summary>
internal static unsafe class ScreenBuffers
{
    private const int Colors = 0x4000, Depths = 0x100, Marks = 0x400;

    private static readonly delegate* unmanaged<int, void>* s_clear = FindClear();

    public static void Clear(Raylib_cs.Color color)
    {
        if (s_clear is null)
        {
            Raylib.ClearBackground(color);
            return;
        }
        Rlgl.ClearColor(color.R, color.G, color.B, color.A);
        (*s_clear)(Colors | Depths | Marks);
    }

    /// <summary>Where the library keeps its function; not every system lets others see it.</summary>
    private static delegate* unmanaged<int, void>* FindClear() =>
        NativeLibrary.TryLoad("raylib", typeof(Raylib).Assembly, null, out var library)
        && NativeLibrary.TryGetExport(library, "glad_glClear", out var place) ? (delegate* unmanaged<int, void>*)place : null;
}
