using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Pax.Desktop;

/// <summary>
/// Explains to the player why no window can open. Without a screen or OpenGL, the window library logs an error and then crashes the
/// process. This class reads that log, shows what is missing, and ends the program before the crash.
/// </summary>
internal static unsafe class MissingScreen
{
    private const string NoScreen = "Pax finds no screen: start it from a desktop (one on Wayland needs Xwayland). "
        + "Only --picture FILE can do without, where there is Xvfb: apt install xvfb.";
    private const string NoLibrary = "Pax can't open a window yet: install libX11 and OpenGL (apt install libx11-6 libgl1).";
    private const string NoOpenGlThere = "The screen of this remote shell has no OpenGL 3.3: start Pax on the machine itself.";
    private static string NoOpenGl => "Pax needs OpenGL 3.3: install the driver of the graphics card, " + (OperatingSystem.IsWindows()
        ? "from the page of whoever made the card or the computer." : "or Mesa (apt install libgl1 libgl1-mesa-dri).");

    public static void OpenOrExplainAndExit(Action openWindow)
    {
        Raylib.SetTraceLogCallback(&ExplainErrorAndExit);
        openWindow();
        Raylib.SetTraceLogCallback(null);
    }

    /// <summary>Called by the window library for each line of its log. If the window can't open, tells the player why and ends the program.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void ExplainErrorAndExit(int level, sbyte* format, sbyte* arguments)
    {
        var text = Logging.GetLogMessage((nint)format, (nint)arguments);
        if (!text.StartsWith("GLFW: Error")) return;
        Notice.Show(AdviceFor(text, Environment.GetEnvironmentVariable("DISPLAY") ?? ""));
        Environment.Exit(2);
    }

    /// <summary>Returns what the player can do about this error of the window library.</summary>
    private static string AdviceFor(string error, string screen) => error switch
    {
        _ when error.Contains("Failed to load") && screen != "" => NoLibrary,
        _ when error.Contains("X11") => NoScreen,
        _ when error.Contains("GLX") && screen is not [':', ..] => NoOpenGlThere,
        _ => NoOpenGl,
    };
}
