using Pax.Engine;
using Torvane.Online;

namespace Torvane.Pax.Game;

/// <summary>Sets up the systems of the game, steps them while it is played, and ends them, each time in their own order.</summary>
public sealed class GameSystem : Component, IFrame
{
    private SystemPart[] _steps = [];
    private ILookup<string, SystemPart> _parts = null!;
    private AsyncTask _ending = AsyncTask.CompletedTask;

    [Inject] private readonly Services _services = null!;
    [Inject] private readonly RegularSaves _regularSaves = null!;
    [Inject] private readonly SessionGuard _session = null!;

    public bool IsInitialized { get; private set; }
    public bool IsPlaying { get; private set; }

    public void Initialize()
    {
        if (IsInitialized) return;
        var all = _services.Resolve<IEnumerable<SystemPart>>().ToList();
        foreach (var part in all)
        {
            part.Find(_services);
            ReportWithoutPlace(part);
        }
        _parts = all.ToLookup(part => part.Name);
        _steps = [.. InOrder(GameOrder.Step, part => part.Ticks)];

        // Also a start that fails half-way is ended in order.
        IsInitialized = true;
        foreach (var part in InOrder(GameOrder.Initialize, part => part.Initializes)) part.Initialize();
    }

    public void StartGame()
    {
        if (IsPlaying) return;
        foreach (var part in InOrder(GameOrder.Start, part => part.Starts)) part.Start();
        IsPlaying = true;
        _regularSaves.Restart();
        foreach (var part in InOrder(GameOrder.StartInPlay, part => part.Starts)) part.Start();
    }

    public void Pause() => IsPlaying = false;
    public void Resume() => IsPlaying = IsInitialized;

    /// <summary>
    /// The one way to ask for a save. Nothing is saved before the game plays, nor once it ends, nor while the player is at another
    /// device: it would look newer than what he does there. True once it is on the disk.
    /// </summary>
    public Task<bool> SaveGame(bool forceSave = false) =>
        IsPlaying && !_session.IsElsewhere ? _regularSaves.Save(forceSave) : AsyncTask.FromResult(false);

    public void OnFrame(float seconds)
    {
        foreach (var part in _steps)
        {
            if (!IsInitialized || !IsPlaying) return;
            try { part.Tick(seconds); }
            catch (Exception exception) { World.Log.ErrorOnce(exception, part.Name); }
        }
        _regularSaves.Tick();
    }

    /// <summary>Over several frames, for the city takes a while to close.</summary>
    public AsyncTask Dispose() => IsInitialized ? _ending = End() : _ending;

    protected override void OnCreated()
    {
        World.App.Minimized += OnMinimized;
        World.App.Quitting += OnQuitting;
    }

    /// <summary>A scene may be closed before it could be left in order.</summary>
    protected override void OnDestroyed()
    {
        World.App.Minimized -= OnMinimized;
        World.App.Quitting -= OnQuitting;
        _ = Dispose();
    }

    /// <summary>Whoever is away for long begins anew from this save. A payment may bring another one before that; the clock needn't.</summary>
    private void OnMinimized(bool isMinimized)
    {
        if (isMinimized) SaveGame();
        else _regularSaves.Restart();
    }

    private void OnQuitting() => SaveGame(forceSave: true);

    private async AsyncTask End()
    {
        IsInitialized = IsPlaying = false;
        foreach (var part in InOrder(GameOrder.EndWithCity.Concat(GameOrder.EndAfterCity), part => part.Disposes))
        {
            try { await part.Dispose(); }
            catch (Exception exception) { World.Log.Error(exception, $"The end of {part.Name}"); }
        }
    }

    private IEnumerable<SystemPart> InOrder(IEnumerable<string> names, Predicate<SystemPart> takesPart) =>
        names.SelectMany(name => _parts[name]).Where(part => takesPart(part));

    private void ReportWithoutPlace(SystemPart part)
    {
        if (part.Initializes && !GameOrder.Initialize.Contains(part.Name)
            || part.Starts && !GameOrder.Start.Contains(part.Name) && !GameOrder.StartInPlay.Contains(part.Name)
            || part.Ticks && !GameOrder.Step.Contains(part.Name)
            || part.Disposes && !GameOrder.EndWithCity.Contains(part.Name) && !GameOrder.EndAfterCity.Contains(part.Name))
            World.Log.Error($"{part.Name} has no place in the order of the game: {nameof(GameOrder)}.cs lists everybody");
    }
}
