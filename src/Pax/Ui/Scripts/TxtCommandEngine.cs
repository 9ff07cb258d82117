using System.Collections;
using Autofac;
using Pax.Engine;

namespace Torvane.UI;

/// <summary>Plays a script. This game only asks for the class below.</summary>
public interface ITxtCommandEngine { void Launch(string entireText, Action? onFinished, string id); }

/// <summary>Told how far a script has come.</summary>
public interface ITxtEngineEventListener
{
    /// <param name="step">Its place among the commands, from 1: blank lines and notes don't count.</param>
    void OnCommandCompleted(TxtCommandBase command, int step, string id);
    void OnTxtFileCompleted(string id);
}

/// <summary>Makes the commands of a script's lines. Each id is known to the container.</summary>
public sealed class TextProcessor(World world, ILifetimeScope container)
{
    public List<TxtCommandBase> ProcessLines(IReadOnlyList<string> lines)
    {
        var commands = new List<TxtCommandBase>();
        for (var i = 0; i < lines.Count; i++)
        {
            if (string.IsNullOrWhiteSpace(lines[i]) || lines[i].StartsWith("//", StringComparison.Ordinal)) continue;
            if (Read(lines[i], i + 1, out var problem) is { } command) commands.Add(command);
            else world.Log.Error($"Line {i + 1} of a script: {problem}");
        }
        return commands;
    }

    /// <summary>None, and why, for a line that can't be carried out.</summary>
    public TxtCommandBase? Read(string line, int number, out string problem)
    {
        problem = "";
        if (CreateExtraCommand(line) is not { } command)
        {
            problem = $"Not recognized command on dialog. Command {line}";
            return null;
        }
        try
        {
            command.Parse(line);
            command.LineNumber = number;
            return command;
        }
        catch (FormatException exception)
        {
            problem = exception.Message;
            return null;
        }
    }

    public TxtCommandBase? CreateExtraCommand(string line) =>
        container.ResolveOptionalNamed<TxtCommandBase>(line.Split(' ')[0].ToUpperInvariant());

    /// <summary>Tabs vanish, and so do the marks of another system's line ends.</summary>
    public static string[] GetLinesFromText(string text) => text.Replace("\r", "").Replace("\t", "").Split('\n');
}

/// <summary>
/// Runs a script line by line, whatever fails on the way. Before each line it decides what can be tapped; whoever owns the
/// script lets go of that, and of the camera, once it is over.
/// </summary>
public sealed class TxtCommandEngine(
    World world, TextProcessor processor, ISelectService selectService, ITxtEngineEventListener? listener = null,
    IDialogService? dialog = null) : ITxtCommandEngine
{
    private List<TxtCommandBase>? _commands;
    private Routine? _run;

    /// <summary>Of the script that runs, the line that it is at; 0 when there is none.</summary>
    public int Line { get; private set; }

    /// <summary>The last script ended early, at a line that lost him.</summary>
    public bool HasLostPlayer { get; private set; }

    /// <summary>A text of the content folder, under its own name.</summary>
    public void LaunchFromFile(string filename, Action? onFinished)
    {
        var text = world.Content.ReadText(filename);
        if (text is null) world.Log.Error($"$ERROR LOADING DIALOG FROM FILE {filename}");
        Launch(text ?? "", onFinished, filename);
    }

    /// <summary>Plays a script. One that still runs ends here, unfinished.</summary>
    public void Launch(string entireText, Action? onFinished, string id)
    {
        Stop();
        _commands = processor.ProcessLines(TextProcessor.GetLinesFromText(entireText));
        var run = world.Routines.Start(Run(_commands, onFinished, id), this);
        if (run.IsRunning) _run = run; // One that ended at once may have led to the next.
    }

    public void Stop()
    {
        _run?.Stop();
        _run = null;
        FinalizeCommands();
    }

    private IEnumerator Run(List<TxtCommandBase> commands, Action? onFinished, string id)
    {
        HasLostPlayer = false;
        for (var i = 0; i < commands.Count && !HasLostPlayer; i++)
        {
            Line = commands[i].LineNumber;
            if (commands[i].BlockType == TxtCommandBase.eLockType.Lock) selectService.LockAll();
            if (commands[i].BlockType == TxtCommandBase.eLockType.Background) selectService.Lock(DialogPopup.BackgroundButton);

            // A routine of its own: what it throws ends that line, not the script.
            var line = world.Routines.Start(Process(commands[i]), this);
            if (line.IsRunning) yield return line;
            HasLostPlayer = commands[i].HasLostPlayer;
            if (!HasLostPlayer) Tell(told => told.OnCommandCompleted(commands[i], i + 1, id));
        }
        FinalizeCommands();
        if (dialog is { IsVisible: true }) dialog.Hide(null);
        if (!HasLostPlayer) Tell(told => told.OnTxtFileCompleted(id));
        onFinished?.Invoke();
    }

    private static IEnumerator Process(TxtCommandBase command) { yield return command.Process(); }

    private void Tell(Action<ITxtEngineEventListener> call)
    {
        try { if (listener is not null) call(listener); }
        catch (Exception exception) { world.Log.Error(exception, "Script"); }
    }

    private void FinalizeCommands()
    {
        var commands = _commands;
        _commands = null;
        Line = 0;
        foreach (var command in commands ?? [])
        {
            try { command.OnFinish(); }
            catch (Exception exception) { world.Log.Error(exception, $"Line {command.LineNumber} of a script"); }
        }
    }
}
