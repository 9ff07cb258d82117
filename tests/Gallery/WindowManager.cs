using System.Runtime.InteropServices;

namespace Pax.Gallery;

/// <summary>Takes the focus from a window and minimises it, as a desktop does. A virtual screen has no desktop for that.</summary>
internal sealed unsafe partial class WindowManager : IDisposable
{
    private const int Iconic = 3, Replace = 0, ToParent = 2;

    private readonly nint _screen = XOpenDisplay(0);
    private readonly nint _window;

    /// <summary>Manages the window that has the focus now.</summary>
    public WindowManager() => XGetInputFocus(_screen, out _window, out _);

    public void TakeFocus()
    {
        XSetInputFocus(_screen, XDefaultRootWindow(_screen), ToParent, 0);
        XFlush(_screen);
    }

    public void Minimize()
    {
        var state = stackalloc nint[] { Iconic, 0 };
        var name = XInternAtom(_screen, "WM_STATE", 0);
        XChangeProperty(_screen, _window, name, name, 32, Replace, state, 2);
        XUnmapWindow(_screen, _window);
        XFlush(_screen);
    }

    public void Dispose() => XCloseDisplay(_screen);

    [LibraryImport("libX11.so.6")] private static partial nint XOpenDisplay(nint name);
    [LibraryImport("libX11.so.6")] private static partial int XCloseDisplay(nint screen);
    [LibraryImport("libX11.so.6")] private static partial nint XDefaultRootWindow(nint screen);
    [LibraryImport("libX11.so.6")] private static partial int XGetInputFocus(nint screen, out nint window, out int revert);
    [LibraryImport("libX11.so.6")] private static partial int XSetInputFocus(nint screen, nint window, int revert, nint time);
    [LibraryImport("libX11.so.6")] private static partial int XUnmapWindow(nint screen, nint window);
    [LibraryImport("libX11.so.6")] private static partial int XFlush(nint screen);
    [LibraryImport("libX11.so.6", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint XInternAtom(nint screen, string name, int onlyIfExists);
    [LibraryImport("libX11.so.6")]
    private static partial int XChangeProperty(
        nint screen, nint window, nint property, nint type, int format, int mode, nint* data, int count);
}
