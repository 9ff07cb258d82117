using System.ComponentModel;
using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Pax.Desktop;

/// <summary>
/// Why the game can't start, in a sentence: in the terminal, and for whoever clicked an icon and sees none, in a message of the
/// system.
/// </summary>
internal static partial class Notice
{
    public static void Show(string text)
    {
        Console.Error.WriteLine(text);
        if (OperatingSystem.IsWindows()) MessageBox(0, text, "Pax", 0);
        else if (OperatingSystem.IsMacOS()) Start("osascript", "-e", $"display alert \"Pax\" message \"{text.Replace('"', '\'')}\"");
        else if (OperatingSystem.IsLinux() && !HasTerminal)
            _ = Start("zenity", "--error", "--title=Pax", $"--text={text}") || Start("kdialog", "--title", "Pax", "--error", text)
                || Start("xmessage", "-center", text);
    }

    private static bool HasTerminal => IsTerminal(2) == 1;

    /// <summary>False when the machine has no such program.</summary>
    private static bool Start(string program, params string[] arguments)
    {
        try
        {
            Process.Start(program, arguments)?.Dispose();
            return true;
        }
        catch (Win32Exception) { return false; }
    }

    [LibraryImport("user32", EntryPoint = "MessageBoxW", StringMarshalling = StringMarshalling.Utf16)]
    private static partial int MessageBox(nint owner, string text, string title, uint kind);

    [LibraryImport("libc", EntryPoint = "isatty")]
    private static partial int IsTerminal(int file);
}
