using System.Runtime.InteropServices;
using Pax.Engine;

namespace Pax.Desktop;

/// <summary>
/// The window library tells how a button is at each frame, and so misses what goes down and up in between, as a tap on a
/// touchpad does. On Linux the screen is asked how often the left button went down, and the count compared.
/// </summary>
internal sealed unsafe partial class QuickTaps : IDisposable
{
    private const int AllPointers = 1, PressOfButton = 15, Left = 1;

    /// <summary>Wanted kinds of messages are bits of so many bytes.</summary>
    private const int BytesOfKinds = 4;

    private readonly nint _screen;
    private readonly PressCount _presses = new();

    private QuickTaps(nint screen) => _screen = screen;

    /// <summary>None where the screen can't be asked.</summary>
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

    /// <summary>Asked once a frame: whether the button went down.</summary>
    /// <param name="sawOne">The window says so.</param>
    /// <param name="isOurs">The window has the focus and the pointer is over it, so whatever was missed was meant for it.</param>
    public bool IsPress(bool sawOne, bool isOurs)
    {
        _presses.BeginFrame();
        Listen();
        return _presses.CountPress(sawOne, isOurs);
    }

    public void Dispose() => XCloseDisplay(_screen);

    private void Listen()
    {
        while (XPending(_screen) > 0)
        {
            XNextEvent(_screen, out var message);
            if (XGetEventData(_screen, ref message) == 0) continue;
            if (((Press*)message.Details)->Button == Left) _presses.Heard++;
            XFreeEventData(_screen, ref message);
        }
    }

    [StructLayout(LayoutKind.Sequential)]
    private readonly record struct Wanted(int Device, int Length, nint Kinds);

    /// <summary>The largest of all messages has 24 words, and the screen writes as many.</summary>
    [StructLayout(LayoutKind.Sequential, Size = 24 * 8)]
    private readonly record struct Message(
        int Type, nint Number, int IsSent, nint Screen, int Extension, int Kind, uint Cookie, nint Details);

    /// <summary>Goes on after the button, but nobody asks for more.</summary>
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
