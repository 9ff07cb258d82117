using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Pax.Desktop;

/// <summary>A screen that nobody sees, for pictures taken where there is none.</summary>
public sealed partial class VirtualScreen : IDisposable
{
    private readonly Process _server;

    private VirtualScreen(Process server) => _server = server;

    /// <summary>None when a real screen answers, or there is no program for a virtual one.</summary>
    public static VirtualScreen? StartIfNeeded(int width, int height)
    {
        if (!OperatingSystem.IsLinux() || HasScreen()) return null;
        try
        {
            var server = Process.Start(new ProcessStartInfo("Xvfb", ["-displayfd", "1", "-terminate", "-nolisten", "tcp",
                "-screen", "0", $"{Math.Max(width, 640)}x{Math.Max(height, 480)}x24"])
            { RedirectStandardOutput = true, RedirectStandardError = true })!;
            SetEnvironment("DISPLAY", ":" + server.StandardOutput.ReadLine());
            return new VirtualScreen(server);
        }
        catch (System.ComponentModel.Win32Exception) { return null; }
    }

    /// <summary>On this machine: those of a remote shell often know no OpenGL.</summary>
    private static bool HasScreen()
    {
        if (Environment.GetEnvironmentVariable("DISPLAY") is not [':', ..]) return false;
        try { return XOpenDisplay(0) != 0; } // Left open: a screen may begin anew when its only guest leaves, and refuse the window.
        catch (DllNotFoundException) { return false; }
    }

    /// <summary>Native libraries read the process's own environment, which .NET leaves alone.</summary>
    public static void SetEnvironment(string name, string value)
    {
        Environment.SetEnvironmentVariable(name, value);
        if (!OperatingSystem.IsWindows()) SetNative(name, value, 1);
    }

    /// <summary>Asked to end, it takes its socket with it; forced, it leaves that behind.</summary>
    public void Dispose()
    {
        const int end = 15, patience = 2000;
        if (!_server.HasExited) _ = Signal(_server.Id, end);
        if (!_server.WaitForExit(patience)) _server.Kill();
        _server.Dispose();
        SetEnvironment("DISPLAY", "");
    }

    [LibraryImport("libX11.so.6")]
    private static partial nint XOpenDisplay(nint name);

    [LibraryImport("libc", EntryPoint = "kill")]
    private static partial int Signal(int process, int signal);

    [LibraryImport("libc", EntryPoint = "setenv", StringMarshalling = StringMarshalling.Utf8)]
    private static partial int SetNative(string name, string value, int overwrite);
}
