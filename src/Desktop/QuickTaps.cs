using System.Runtime.InteropServices;
using Pax.Engine;

namespace Pax.Desktop;

/// <summary>
/// Finds clicks on Linux that the window library misses. The library only reads the state of a button in each frame, so a button that goes
/// down and up between two frames, as after a tap on a touchpad, isn't noticed. This class counts the presses that the X server reports.
/// </summary>
internal sealed unsafe partial class QuickTaps : IDisposable
{
    private const int AllPointers = 1, PressOfButton = 15, Left = 1;

    /// <summary>Length of the bit mask that selects kinds of events, in bytes.</summary>
    private const int BytesOfKinds = 4;

    private readonly nint _screen;
    private readonly PressCount _presses = new();

    private QuickTaps(nint screen) => _screen = screen;

    /// <summary>Connects to the X server. Null if there is none.</summary>
    public static QuickTaps? Open()
    {
        if (!OperatingSystem.IsLinux()) return null;
        try
        {
            var screen = XOpenDisplay(0);
            if (screen == 0) return null;
            var major = 2;
            var minor = 2;
            var kinds = stackalloc byte[BytesOfKinds];
            kinds[PressOfButton / 8] = 1 << PressOfButton % 8;
            var wanted = new Wanted(AllPointers, BytesOfKinds, (nint)kinds);
            if (XIQueryVersion(screen, ref major, ref minor) == 0) XISelectEvents(screen, XDefaultRootWindow(screen), ref wanted, 1);
            return new QuickTaps(screen);
        }
        catch (DllNotFoundException) { return null; }
    }

    /// <summary>Whether the left button went down since the last call. Call this once a frame.</summary>
    /// <param name="windowReportsPress">Whether the window library has noticed a press.</param>
    /// <param name="isMissedPressForGame">Whether a missed press was meant for this window: it has the focus, and the pointer is over it.</param>
    public bool TakePress(bool windowReportsPress, bool isMissedPressForGame)
    {
        _presses.BeginFrame();
        CountWaitingPresses();
        return _presses.TakePress(windowReportsPress, isMissedPressForGame);
    }

    public void Dispose() => XCloseDisplay(_screen);

    private void CountWaitingPresses()
    {
        while (XPending(_screen) > 0)
        {
            XNextEvent(_screen, out var message);
            if (XGetEventData(_screen, ref message) == 0) continue;
            if (((Press*)message.Details)->Button == Left) _presses.CountedBySystem++;
            XFreeEventData(_screen, ref message);
        }
    }

    [StructLayout(LayoutKind.Sequential)]
    private readonly record struct Wanted(int Device, int Length, nint Kinds);

    /// <summary>An event of the X server. It always writes 24 words, the size of its largest event.</summary>
    [StructLayout(LayoutKind.Sequential, Size = 24 * 8)]
    private readonly record struct Message(
        int Type, nint Number, int IsSent, nint Screen, int Extension, int Kind, uint Cookie, nint Details);

    /// <summary>The first fields of an event about a mouse button.</summary>
    [StructLayout(LayoutKind.Sequential)]
    private readonly record struct Press(
        int Type, nint Number, int IsSent, nint Screen, int Extension, int Kind, nint Time, int Device, int Source, int Button);

    [LibraryImport("libX11.so.6")] private static partial nint XOpenDisplay(nint name);
    [LibraryImport("libX11.so.6")] private static partial int XCloseDisplay(nint screen);
    [LibraryImport("libX11.so.6")] private static partial nint XDefaultRootWindow(nint screen);
    [LibraryImport("libX11.so.6")] private static partial int XPending(nint screen);
    [LibraryImport("libX11.so.6")] private static partial int XNextEvent(nint screen, out Message message);
    [LibraryImport("libX11.so.6")] private static partial int XGetEventData(nint screen, ref Message message);
    [LibraryImport("libX11.so.6")] private static partial void XFreeEventData(nint screen, ref Message message);
    [LibraryImport("libXi.so.6")] private static partial int XIQueryVersion(nint screen, ref int major, ref int minor);
    [LibraryImport("libXi.so.6")] private static partial int XISelectEvents(nint screen, nint window, ref Wanted wanted, int count);
}
