using System.Runtime.InteropServices;

namespace Pax.Desktop;

/// <summary>
/// Reads messages of Windows that the window library ignores: clicks between two frames, as after a tap on a touchpad, and the end of the
/// session.
/// </summary>
internal sealed partial class WindowsMessages : IDisposable
{
    private const int Receiver = -4;
    private const uint SessionEnds = 0x16, LeftButtonDown = 0x201;

    private readonly nint _window, _libraryProcedure;
    private readonly Action _endWithSession;
    private readonly Receive _receive;
    private bool _isPressed;

    /// <param name="endWithSession">Called when the player logs off. Windows ends the program as soon as it returns.</param>
    public WindowsMessages(nint window, Action endWithSession)
    {
        _window = window;
        _endWithSession = endWithSession;
        _receive = HandleAndPassOn; // The field keeps the delegate alive while Windows calls it.
        _libraryProcedure = SetWindowLong(window, Receiver, Marshal.GetFunctionPointerForDelegate(_receive));
    }

    private delegate nint Receive(nint window, uint message, nint first, nint second);

    /// <summary>Whether the left button went down since the last call.</summary>
    public bool TakePress()
    {
        var isPressed = _isPressed;
        _isPressed = false;
        return isPressed;
    }

    public void Dispose() => SetWindowLong(_window, Receiver, _libraryProcedure);

    private nint HandleAndPassOn(nint window, uint message, nint first, nint second)
    {
        _isPressed |= message == LeftButtonDown;
        var isSessionEnding = message == SessionEnds && first != 0;
        if (isSessionEnding) _endWithSession();
        return CallWindowProcedure(_libraryProcedure, window, message, first, second);
    }

    [LibraryImport("user32", EntryPoint = "SetWindowLongPtrW")]
    private static partial nint SetWindowLong(nint window, int what, nint value);

    [LibraryImport("user32", EntryPoint = "CallWindowProcW")]
    private static partial nint CallWindowProcedure(nint procedure, nint window, uint message, nint first, nint second);
}
