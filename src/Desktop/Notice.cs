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
    /// <summary>Whoever has typed what the program shall do, or a script that waits for its end, reads what it writes.</summary>
    public static bool HasReader { get; set; }

    public static void Show(string text)
    {
        Console.Error.WriteLine(text);
        if (HasReader || HasTerminal) return;
        if (OperatingSystem.IsWindows()) MessageBox(0, text, "Pax", 0);
        else if (OperatingSystem.IsMacOS()) Start("osascript", "-e", $"display alert \"Pax\" message \"{Quotable(text)}\"");
        else if (OperatingSystem.IsLinux() && HasScreen)
            _ = Start("zenity", "--error", "--title=Pax", $"--text={text}") || Start("kdialog", "--title", "Pax", "--error", text)
                || Start("xmessage", "-center", text);
    }

    /// <summary>Beside the clock, and gone after a while. False where the desktop has no such place.</summary>
    public static bool Remind(string title, string text)
    {
        if (OperatingSystem.IsMacOS())
            return Run("osascript", "-e", $"display notification \"{Quotable(text)}\" with title \"{Quotable(title)}\"");
        return OperatingSystem.IsLinux() && Run("notify-send", "--app-name=Pax", "--", title, text);
    }

    private static string Quotable(string text) => text.Replace('"', '\'').Replace('\\', '/');

    private static bool HasScreen => IsSet("DISPLAY") || IsSet("WAYLAND_DISPLAY");
    private static bool IsSet(string name) => !string.IsNullOrEmpty(Environment.GetEnvironmentVariable(name));
    private static bool HasTerminal => OperatingSystem.IsWindows() ? WindowsConsole.IsRead : IsTerminal(2) == 1;

    /// <summary>
    /// False when the machine has no such program. It outlives the game, so it gets nothing of its output: whoever reads that would
    /// wait for both.
    /// </summary>
    private static bool Start(string program, params string[] arguments) => Run(
        "sh", ["-c", """command -v "$0" >/dev/null && { "$0" "$@" </dev/null >/dev/null 2>&1 & }""", program, .. arguments]);

    /// <summary>False also when it says that it has failed.</summary>
    private static bool Run(string program, params string[] arguments)
    {
        const int PatientMilliseconds = 2000;
        try
        {
            using var running = Process.Start(program, arguments);
            return !running.WaitForExit(PatientMilliseconds) || running.ExitCode == 0;
        }
        catch (Win32Exception) { return false; }
    }

    [LibraryImport("user32", EntryPoint = "MessageBoxW", StringMarshalling = StringMarshalling.Utf16)]
    private static partial int MessageBox(nint owner, string text, string title, uint kind);

    [LibraryImport("libc", EntryPoint = "isatty")]
    private static partial int IsTerminal(int file);
}
