namespace Pax.Engine;

/// <summary>Something that the player wants to hear of while he doesn't see the game.</summary>
/// <param name="Kind">For whoever counts what brings players back.</param>
public sealed record DueReminder(string Title, string Text, DateTime DueUtc, string Kind = "");

/// <summary>The program around a world: what the window, or a test, has to say, and what the game asks of it.</summary>
public sealed class App(World world)
{
    private readonly List<DueReminder> _reminders = [];

    public string Version { get; init; } = typeof(App).Assembly.GetName().Version!.ToString(3);

    /// <summary>Offers what players should not see.</summary>
    public bool IsDevelopment { get; set; }

    /// <summary>More pictures a second than that are never drawn.</summary>
    public int TargetFrameRate { get; set; } = 60;
    public string DeviceName { get; init; } = Environment.MachineName;

    /// <summary>The window is out of sight, and no frames run. Another window in front does not count.</summary>
    public bool IsMinimized { get; private set; }
    public bool IsQuitting { get; private set; }

    /// <summary>True when it was minimised, false when it is back; by then the clock has caught up.</summary>
    public event Action<bool>? Minimized;

    /// <summary>The last moment to save, whether the player closes the window or the game quits.</summary>
    public event Action? Quitting;

    /// <summary>Whoever answers true has to finish something first, as a save to send. The window waits for a few seconds.</summary>
    public event Func<bool>? HoldingUpTheEnd;

    public bool IsEndHeldUp
    {
        get
        {
            foreach (var holdsUp in Delegate.EnumerateInvocationList(HoldingUpTheEnd))
                if (holdsUp()) return true;
            return false;
        }
    }

    /// <summary>The last that was shown; nobody else can have brought the player back.</summary>
    public DueReminder? ShownReminder { get; private set; }

    /// <summary>Someone wants to read a page of the web: the window shows it in the player's browser.</summary>
    public event Action<Uri>? AddressOpened;

    /// <summary>For the player to put in elsewhere.</summary>
    public event Action<string>? TextCopied;

    /// <summary>
    /// A scene was left behind, and nobody sees a short halt. Only a window of its own frees the memory then: among worlds that run
    /// side by side, each would halt all others.
    /// </summary>
    public event Action? MemoryLeftBehind;

    public void Minimize()
    {
        if (IsMinimized) return;
        IsMinimized = true;
        Tell(Minimized, static listener => listener(true));
    }

    public void Restore(double secondsAway)
    {
        if (!IsMinimized) return;
        IsMinimized = false;
        world.Clock.Skip(secondsAway);
        Tell(Minimized, static listener => listener(false));
    }

    /// <summary>It is shown while the window is minimised, and never after the end of the program.</summary>
    public void Remind(DueReminder reminder) => _reminders.Add(reminder);

    public void ForgetReminders()
    {
        _reminders.Clear();
        ShownReminder = null;
    }

    /// <summary>For the window, which shows it: each once, the earliest first.</summary>
    public DueReminder? TakeDueReminder(DateTime utcNow)
    {
        if (_reminders.MinBy(reminder => reminder.DueUtc) is not { } next || next.DueUtc > utcNow) return null;
        _reminders.Remove(next);
        return ShownReminder = next;
    }

    /// <summary>After the current frame.</summary>
    public void Quit()
    {
        if (IsQuitting) return;
        IsQuitting = true;
        Tell(Quitting, static listener => listener());
    }

    /// <summary>Nothing but http and https, since addresses also come from servers and files.</summary>
    public void OpenAddress(string address)
    {
        if (Uri.TryCreate(address, UriKind.Absolute, out var uri) && uri.Scheme is "http" or "https")
            Tell(AddressOpened, listener => listener(uri));
        else world.Log.Warning($"{address} is no web address");
    }

    public void CopyText(string text) => Tell(TextCopied, listener => listener(text));

    public void FreeMemory() => Tell(MemoryLeftBehind, static listener => listener());

    private void Tell<T>(T? listeners, Action<T> call) where T : Delegate
    {
        using var _ = world.Loop.Enter();
        world.Log.Tell(listeners, call, "Whoever hears of the window");
    }
}
