using Pax.Engine;
using Torvane.Core;
using Torvane.Online;

namespace Torvane.Pax.Game;

/// <summary>Sets up the systems of the game, steps them while it is played, and ends them, each time in their own order.</summary>
public sealed class GameSystem : Component, IFrame
{
    /// <summary>No more than a minute is lost when the machine goes down, the time to write it included.</summary>
    private const double SecondsBetweenSaves = 50, SecondsBetweenWarnings = 300;

    private SystemPart[] _steps = [];
    private ILookup<string, SystemPart> _parts = null!;
    private AsyncTask? _ending;
    private double _lastSave, _lastWarning = double.NegativeInfinity;
    private bool _isSaved = true;

    [Inject] private readonly Services _services = null!;
    [Inject] private readonly ISaveService _saves = null!;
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
        _services.ResolveOptional<PaxQuestSystem>()?.RefreshAllGroups();
        _services.ResolveOptional<IBuildersService>()?.StartService();
        _services.ResolveOptional<ISessionService>()?.AddActiveSessionToCount();
        // The save and the time away may have brought research after the rooms had been shown.
        foreach (var zone in _services.ResolveOptional<IZonesSystem>()?.All<PaxZoneController>() ?? []) zone.RefreshRoof();
        IsPlaying = true;
        _lastSave = World.Clock.RealTime;
        if (_services.ResolveOptional<ITabbitBuildZoneService>() is { } merchant && merchant.ShouldBuildTabbitZone())
            merchant.BuildTabbitZone();
    }

    public void Pause() => IsPlaying = false;
    public void Resume() => IsPlaying = IsInitialized;

    /// <summary>
    /// The one way to ask for a save. Nothing is saved before the game plays, nor once it ends, nor while the player is at another
    /// device: it would look newer than what he does there. True once it is on the disk.
    /// </summary>
    public Task<bool> SaveGame(bool forceSave = false)
    {
        var saving = AsyncTask.FromResult(false);
        if (!IsPlaying || _session.IsElsewhere) return saving;
        _lastSave = World.Clock.RealTime;
        World.Loop.Start(() => saving = Save(forceSave));
        return saving;
    }

    private async Task<bool> Save(bool isForced)
    {
        _isSaved = await _saves.Save(isForced);
        if (_isSaved) _lastWarning = double.NegativeInfinity;
        else if (IsPlaying) Warn();
        return _isSaved;
    }

    /// <summary>Who plays while nothing can be written is told so all the time. If he pushes that away, it comes back after a while.</summary>
    private void Warn()
    {
        var banners = _services.Resolve<NotificationsService>();
        var isTold = banners.IsTelling(this);
        if (!isTold && World.Clock.RealTime - _lastWarning < SecondsBetweenWarnings) return;
        _lastWarning = World.Clock.RealTime;
        if (!isTold) banners.EnqueueNotification(new NotificationModel(
            this, () => World.Texts.Get("NOT_SAVED_TITLE", "NOTIFICATIONS"), () => World.Texts.Get("NOT_SAVED_DESC", "NOTIFICATIONS"),
            "cabinet", () => SaveGame(), () => !_isSaved, MustBeRead: true, Lasts: true));
    }

    public void OnFrame(float seconds)
    {
        foreach (var part in _steps)
        {
            if (!IsInitialized || !IsPlaying) return;
            try { part.Tick(seconds); }
            catch (Exception exception) { World.Log.ErrorOnce(exception, part.Name); }
        }
        if (World.Clock.RealTime - _lastSave >= SecondsBetweenSaves) SaveGame();
    }

    /// <summary>Over several frames, for the city takes a while to close.</summary>
    public AsyncTask Dispose() => _ending ??= End();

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
        else _lastSave = World.Clock.RealTime;
    }

    private void OnQuitting() => SaveGame(forceSave: true);

    private async AsyncTask End()
    {
        if (!IsInitialized) return;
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
            || part.Ticks && !GameOrder.Step.Contains(part.Name)
            || part.Disposes && !GameOrder.EndWithCity.Contains(part.Name) && !GameOrder.EndAfterCity.Contains(part.Name))
            World.Log.Error($"{part.Name} has no place in the order of the game: {nameof(GameOrder)}.cs lists everybody");
    }
}
