using System.Globalization;

namespace Pax.Engine;

/// <summary>What a world starts from. The defaults serve a test: nothing on disk, a fixed seed, a clock of its own.</summary>
public sealed record WorldOptions
{
    public DateTime StartUtc { get; init; } = new(2026, 1, 1, 8, 0, 0, DateTimeKind.Utc);

    /// <summary>How far the device's clock is ahead of UTC at a moment of it: the clocks change while a window stays open.</summary>
    public Func<DateTime, TimeSpan> LocalOffset { get; init; } = static _ => TimeSpan.Zero;

    /// <summary>The content's language for this device, as "ES"; what the player chose goes before it.</summary>
    public string Language { get; init; } = "EN";

    /// <summary>What the device itself speaks, as "it": the content may lack it.</summary>
    public string DeviceLanguage { get; init; } = "en";

    /// <summary>Goes before everything, and isn't kept. Empty for none.</summary>
    public string ForcedLanguage { get; init; } = "";
    public int Seed { get; init; } = 1;

    /// <summary>The folder for whatever is kept across runs; without one, nothing is.</summary>
    public string? DataFolder { get; init; }

    /// <summary>The folder `content/` with pictures, texts, tables and sounds.</summary>
    public string ContentFolder { get; init; } = Path.Combine(AppContext.BaseDirectory, "content");
}

/// <summary>Everything that is alive. Each <see cref="Step"/> is one frame, with or without a window.</summary>
public sealed class World : IDisposable
{
    private readonly LiveList<Services> _services = new();
    private readonly LiveList<Component> _frames = new();
    private readonly LiveList<Component> _lateFrames = new();
    private Texts? _texts;
    private List<Component> _starting = [];
    private List<Component> _startingNow = [];

    public World(WorldOptions? options = null)
    {
        Options = options ?? new WorldOptions();
        Clock = new Clock(Options.StartUtc, Options.LocalOffset);
        Random = new RandomSource(Options.Seed);
        Content = new ContentFolder(Options.ContentFolder);
        Files = new Files(Options.DataFolder, Log);
        Preferences = new Preferences(Files);
        Input = new Input(Clock);
        Loop = new FrameLoop(this);
        Routines = new Routines(this);
        Tweens = new Tweens(this);
        Templates = new Templates(this);
        Pictures = new Pictures(this);
        Painter = new Painter(this);
        Shaders = new Shaders(this);
        Paths = new Paths(this);
        Scenes = new Scenes(this);
        Pointer = new Pointer(this);
        Sound = new Sound(this);
        App = new App(this);
        CrashReports = new CrashReports(this);
    }

    public WorldOptions Options { get; }
    public Log Log { get; } = new();
    public Clock Clock { get; }
    public RandomSource Random { get; }
    public ContentFolder Content { get; }
    public Files Files { get; }
    public Preferences Preferences { get; }
    public Texts Texts => _texts ??= new Texts(this);
    public FrameLoop Loop { get; }
    public Routines Routines { get; }
    public Tweens Tweens { get; }
    public Templates Templates { get; }
    public Scenes Scenes { get; }
    public Screen Screen { get; } = new();
    public Input Input { get; }
    public Pointer Pointer { get; }
    public Sound Sound { get; }
    public App App { get; }
    public CrashReports CrashReports { get; }
    public Stage Stage { get; } = new();
    public Space Space { get; } = new();
    public Paths Paths { get; }
    public Pictures Pictures { get; }
    public Painter Painter { get; }
    public Shaders Shaders { get; }

    /// <summary>The camera that shows the world; none until a scene has one.</summary>
    public Camera? MainCamera { get; internal set; }

    /// <summary>Before each frame: where a player acts who has no hands.</summary>
    public event Action? WillStep;

    /// <summary>One frame. What a part does here and in which order is relied on everywhere.</summary>
    public void Step(float seconds)
    {
        using var _ = Loop.Enter();
        if (_texts is not null) CultureInfo.CurrentCulture = _texts.Culture;
        WillStep?.Invoke();
        Clock.Step(seconds);
        Pointer.Run();
        Loop.Run();
        StartNewComponents();
        foreach (var services in _services) services.Tick();
        foreach (var component in _frames)
            if (component.IsLive) Frame(component, late: false);
        Routines.Run();
        Tweens.Run(Clock.FrameSeconds);
        foreach (var component in _lateFrames)
            if (component.IsLive) Frame(component, late: true);
        Painter.LayOut();
        Routines.RunEndOfFrame();
        Input.EndFrame();
        Preferences.Save();
    }

    /// <summary>Lives through a stretch of time, frame by frame.</summary>
    public void Play(double seconds, float frame = 1 / 30f)
    {
        var end = Clock.RealTime + seconds;
        while (Clock.RealTime < end - 1e-6) Step((float)Math.Min(frame, end - Clock.RealTime));
    }

    /// <summary>
    /// Waits for the disk and for all that is computed beside the frames. A stepped game asks before each of them: an hour passes in
    /// a second there, and a busy machine would seem to take minutes to write a file.
    /// </summary>
    public void CatchUp()
    {
        Files.Wait();
        Loop.WaitForWorkBeside();
    }

    /// <summary>The window was minimised that long: time went on, frames did not.</summary>
    public void SleepFor(double seconds)
    {
        App.Minimize();
        App.Restore(seconds);
    }

    public void Dispose()
    {
        using (Loop.Enter())
        {
            Loop.BeginEnd();
            Scenes.Dispose();
            Loop.Run();
        }
        Preferences.Save(isLast: true);
        Files.Dispose();
    }

    /// <summary>Runs a hook of a component: if it throws, that is logged and the frame goes on.</summary>
    internal void Guard(Component component, Action<Component> hook)
    {
        try { hook(component); }
        catch (Exception exception) { Failed(component, exception); }
    }

    internal void Join(Services services) => _services.Add(services);
    internal void Leave(Services services) => _services.Remove(services);

    internal void Join(Component component, bool isNew)
    {
        if (isNew) _starting.Add(component);
        if (component is IFrame) _frames.Add(component);
        if (component is ILateFrame) _lateFrames.Add(component);
    }

    internal void Leave(Component component)
    {
        if (component is IFrame) _frames.Remove(component);
        if (component is ILateFrame) _lateFrames.Remove(component);
    }

    private void StartNewComponents()
    {
        (_starting, _startingNow) = (_startingNow, _starting);
        foreach (var component in _startingNow) component.FirstFrame();
        _startingNow.Clear();
    }

    private void Frame(Component component, bool late)
    {
        // It may have come after the new ones were started.
        component.FirstFrame();
        if (!component.IsLive) return;
        try
        {
            if (late) ((ILateFrame)component).OnLateFrame(Clock.FrameSeconds);
            else ((IFrame)component).OnFrame(Clock.FrameSeconds);
        }
        catch (Exception exception) { Log.ErrorOnce(exception, Doing(component)); }
    }

    internal void Failed(Component component, Exception exception) => Log.Error(exception, Doing(component));
    private static string Doing(Component component) => $"{component.GetType().Name} on {component.Object.Path}";
}
