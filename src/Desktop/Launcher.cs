using System.Runtime;
using Pax.Engine;
using R3;

namespace Pax.Desktop;

/// <summary>From the command line to a world in a window.</summary>
public static class Launcher
{
    private const string NeedsWholeFolder = "Pax needs its whole folder: unpack all of it, and start the program there.";

    /// <summary>The sound and window library asks for the C library 2.35.</summary>
    private const string NeedsNewerLinux = "Pax needs a newer Linux, as Debian 12 or Ubuntu 22.04.";

    /// <summary>Gives the exit code: 1 when the world logged an error.</summary>
    public static int Run(PlayOptions options, WorldOptions worldOptions, Action<World> start)
    {
        var errors = 0;
        if (!Directory.Exists(worldOptions.ContentFolder)) throw new DirectoryNotFoundException(NeedsWholeFolder);
        using (var world = new World(worldOptions)) Run(world, options, start, () => errors++);
        return errors == 0 ? 0 : 1; // also those of its end
    }

    private static void Run(World world, PlayOptions options, Action<World> start, Action onError)
    {
        if (options.Language is { } language && !world.Texts.Languages.Contains(language))
            throw new ArgumentException($"There is no language {language}, only {string.Join(", ", world.Texts.Languages)}.");
        world.App.IsDevelopment = options.IsDevelopment;
        world.Log.Line += (level, text) =>
        {
            if (level == LogLevel.Error) onError();
            Console.Error.WriteLine($"{level}: {text}");
        };
        ObservableSystem.RegisterUnhandledExceptionHandler(exception => world.Log.Error(exception, "Watching a live value"));
        try
        {
            using var window = Open(world, options, start);
            CompileGameAhead();
            window.Run();
        }
        catch (Exception exception) when (world.CrashReports.Write(exception)) { }
    }

    /// <summary>
    /// Notes in that folder what is compiled. At the next start another core compiles it ahead: on the way to playing, that is half of the
    /// work. Of a program packed into one file it notes nothing: that one is compiled as it is published.
    /// </summary>
    public static void CompileAhead(string folder)
    {
        ProfileOptimization.SetProfileRoot(folder);
        ProfileOptimization.StartProfile("Compiled");
    }

    /// <summary>
    /// Once the window is open, notes begin in a second file. One takes 16,000 methods, and the way to playing alone has more: no menu
    /// would be among them, and the first one would hold a picture up for 30 ms in place of 9.
    /// </summary>
    public static void CompileGameAhead() => ProfileOptimization.StartProfile("CompiledInGame");

    /// <summary>The game starts on another core while the window opens: each takes a quarter of a second.</summary>
    public static GameWindow Open(World world, PlayOptions options, Action<World> start)
    {
        var starting = Task.Run(() =>
        {
            using (world.Loop.Enter()) start(world);
        });
        var window = new GameWindow(world, options);
        starting.GetAwaiter().GetResult();
        return window;
    }

    /// <summary>A mistake on the command line, or a file that can't be read or written, is told in one sentence.</summary>
    public static int Guard(string[] arguments, Func<int> run)
    {
        if (OperatingSystem.IsWindows()) WindowsConsole.Join();
        Notice.HasReader = arguments.Any(argument => argument is "--picture" or "--check" or "--bench");
        try { return run(); }
        catch (Exception exception) when (exception
            is ArgumentException or InvalidOperationException or InvalidDataException or IOException or UnauthorizedAccessException)
        {
            Notice.HasReader |= exception is ArgumentException;
            Notice.Show(exception.Message);
            return 2;
        }
        // Libraries lie beside the program. Some are first asked for while a class gets ready.
        catch (Exception exception) when (exception.GetBaseException() is DllNotFoundException missing)
        {
            Notice.Show(missing.Message.Contains("GLIBC_") ? NeedsNewerLinux : NeedsWholeFolder);
            return 2;
        }
    }
}
