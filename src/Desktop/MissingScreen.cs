using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Pax.Desktop;

/// <summary>
/// Where there is no screen or no OpenGL, the window library complains in its log and then crashes the process. So its log is
/// read while the window opens, and the program ends with a sentence before that.
/// </summary>
internal static unsafe class MissingScreen
{
    private const string NoScreen = "Pax needs a screen: start it from a desktop, "
        + "or let it take a picture with --picture FILE (which needs Xvfb: apt install xvfb).";
    private static string NoOpenGl => "Pax needs OpenGL 3.3: install the driver of the graphics card, " + (OperatingSystem.IsWindows()
        ? "from the page of whoever made the card or the computer." : "or Mesa (apt install libgl1 libgl1-mesa-dri).");

    public static void Explain(Action openWindow)
    {
        Raylib.SetTraceLogCallback(&Read);
        openWindow();
        Raylib.SetTraceLogCallback(null);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Read(int level, sbyte* format, sbyte* arguments)
    {
        var text = Logging.GetLogMessage((nint)format, (nint)arguments);
        if (!text.StartsWith("GLFW: Error")) return;
        Notice.Show(text.Contains("X11") ? NoScreen : NoOpenGl);
        Environment.Exit(2);
    }
}
