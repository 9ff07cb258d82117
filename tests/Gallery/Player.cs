using Pax.Engine;
using Torvane.Core;
using Torvane.UI;

namespace Pax.Gallery;

/// <summary>How somebody plays. The defaults are a sensible person's, who comes twice a day.</summary>
internal sealed record Habits
{
    /// <summary>Does first what it is shown, then plays on.</summary>
    public bool HasGuides { get; init; }

    /// <summary>Takes what is given: presents, films, skills, free lawyers, and all that gems and marbles buy.</summary>
    public bool TakesGifts { get; init; } = true;
    public bool CaresForAnimals { get; init; } = true;

    /// <summary>In minutes.</summary>
    public double Sitting { get; init; } = 75;

    /// <summary>Between two sittings, in turn.</summary>
    public double[] HoursAway { get; init; } = [8, 13.5];
    public int Seed { get; init; } = 1;
}

/// <summary>
/// Plays by the rules: gives every office the lawyer who brings it most, buys the cheapest wish as soon as it can, looks after the
/// animals, and collects whatever waits. It notes how long it had nothing to do.
/// </summary>
internal sealed partial class Player : IDisposable
{
    /// <summary>What came in meanwhile flies to its counter for a moment.</summary>
    private const double SecondsToLand = 5;

    /// <summary>In which goals, shop and skills get their buttons.</summary>
    private const double MinuteOfButtons = 16;

    /// <summary>Of a vault, so much counts as full.</summary>
    private const double Full = 0.999;

    private readonly World _world;
    private readonly Habits _habits;
    private readonly HashSet<string> _known = [];
    private readonly HashSet<OfficeRoomController> _atWork = [];
    private readonly double _start;
    private readonly DateTime _firstMorning;
    private Services _game = null!;
    private ITutorialsSystem _guides = null!;
    private PaxCurrencyController _money = null!;
    private double _collected, _seated = -1, _sittingEnds, _minutesFull;

    public Player(Habits? habits = null, WorldOptions? options = null)
    {
        _habits = habits ?? new Habits();
        _world = new World((options ?? new WorldOptions()) with { Seed = _habits.Seed });
        if (_habits.HasGuides) UiEntries.PlayGuided("0.5")(_world);
        else UiEntries.Play(_world);
        Arrive();
        _start = _world.Clock.Time;
        _firstMorning = _world.Clock.UtcNow;
        _sittingEnds = _habits.Sitting;
        foreach (var gap in (Gap[])[Idle, WithoutPurchase, WithoutNews]) gap.End(_start);
    }

    public double Minutes => (_world.Clock.Time - _start) / 60;

    /// <summary>The first is 1.</summary>
    public int Day => (_world.Clock.UtcNow.Date - _firstMorning.Date).Days + 1;
    public double SecondsToFirstFee { get; private set; }

    /// <summary>The minute in which each guide came.</summary>
    public Dictionary<string, double> GuideStarts { get; } = [];

    /// <summary>With nothing to buy, to collect, to look after or to decide.</summary>
    public Gap Idle { get; } = new();
    public Gap WithoutPurchase { get; } = new();

    /// <summary>Of things to buy, those that it never had before.</summary>
    public Gap WithoutNews { get; } = new();

    public int Sittings { get; private set; }

    /// <summary>In which the vault was full for more than ten minutes.</summary>
    public int SittingsInVain { get; private set; }
    public int Stars => _game.Resolve<IPrestigeService>().CurrentPrestige;
    public int Reputation => _game.Resolve<IReputationSystem>().GetReputationLevel().visualLevel;
    public int GoalsCollected { get; private set; }

    /// <summary>Coins that came in while it played, without those the vault had no room for.</summary>
    public double Earned => _money.GetAccumulatedAmount() - _collected;

    /// <summary>What the cases that were won brought, and what the lawyers were paid.</summary>
    public double Fees { get; private set; }
    public double Salaries { get; private set; }

    public Log Log => _world.Log;

    public void Dispose() => _world.Dispose();

    /// <summary>The window is closed: the game saves, and what waits to be sent still goes out.</summary>
    public void Quit()
    {
        _world.App.Quit();
        while (_world.App.IsEndHeldUp) _world.Step(0.01f);
    }

    /// <summary>In minutes of play. After each sitting the practice is left alone, and what it earned is collected.</summary>
    public void PlayUntil(double minute)
    {
        while (Minutes < minute)
        {
            if (Minutes >= _sittingEnds) Leave();
            var pause = Minutes < 60 ? 1 : 3;
            for (var step = 0f; step < pause; step += 0.1f) _world.Step(0.1f);
            if (SecondsToFirstFee == 0 && HasWonACase) SecondsToFirstFee = _world.Clock.Time - _seated;
            using var _ = _world.Loop.Enter();
            CountFees();
            if (_money.GetAmount() >= _money.Capacity * Full) _minutesFull += pause / 60.0;
            if (IsBusy() || IsShown()) continue;
            Hire();
            if (Minutes >= MinuteOfButtons) CollectGoals();
            if (Minutes >= MinuteOfButtons && _habits.TakesGifts) TakeGifts();
            if (_habits.CaresForAnimals) CareForAnimals();
            Shop();
        }
    }

    /// <summary>
    /// What the practice earns while it is left alone, as a part of what it earns in play with nothing changed. The vault is no
    /// limit.
    /// </summary>
    public double FindAwayShare(float minutes)
    {
        var before = Earned;
        _world.Play(minutes * 60, frame: 0.1f);
        return _game.Resolve<ITimeWarpService>().GetAmountOfMoneyGeneratedByTimeWarp((int)(minutes * 60)) / (Earned - before);
    }

    /// <summary>The longest time from one to the next, in seconds of play.</summary>
    internal sealed class Gap
    {
        private double _last;

        public double Longest { get; private set; }

        public double Seconds(double now) => now - _last;
        public void Grow(double now) => Longest = Math.Max(Longest, Seconds(now));
        public void End(double now) => _last = now;

        /// <summary>From here on only what comes counts.</summary>
        public void Forget() => Longest = 0;
    }

    /// <summary>The window is minimised, and the game begins anew once the player is back.</summary>
    private void Leave()
    {
        var before = _money.GetAccumulatedAmount();
        Save();
        _world.SleepFor(_habits.HoursAway[Sittings % _habits.HoursAway.Length] * 3600);
        while (!Sees("SplashScreen")) _world.Step(0.1f);
        Arrive();
        _world.Play(SecondsToLand, frame: 0.1f);
        _collected += _money.GetAccumulatedAmount() - before;
        Sittings++;
        if (_minutesFull > 10) SittingsInVain++;
        _minutesFull = 0;
        _sittingEnds = Minutes + _habits.Sitting;
        Idle.End(_world.Clock.Time);
        WithoutPurchase.End(_world.Clock.Time);
    }

    /// <summary>To the disk, which takes real time, in which nobody lives on.</summary>
    private void Save()
    {
        System.Threading.Tasks.Task<bool> saving = null!;
        _world.Loop.Start(() => saving = _game.Resolve<GameSystem>().SaveGame(forceSave: true));
        while (!saving.Wait(millisecondsTimeout: 1)) _world.Step(0.0001f);
    }

    /// <summary>Until the city lies open, and what came in meanwhile is taken.</summary>
    private void Arrive()
    {
        while (Sees("SplashScreen") || _world.Scenes.FindObject("GameSystem")?.Get<GameSystem>() is not { IsPlaying: true })
        {
            _world.Step(0.1f);
            using var _ = _world.Loop.Enter();
            TakeIncome();
        }
        _game = _world.Scenes.Find("Game")!.Services!;
        _guides = _game.Resolve<ITutorialsSystem>();
        _money = _game.Resolve<CurrencyService>().MoneyController;
        _game.Resolve<PaxBalanceService>().SalariesPaid += amount => Salaries += amount;
        _atWork.Clear();
        _isWatching = false;
    }

    /// <summary>Between two purchases it closes what is open and looks at the city: then the next guide may come.</summary>
    private bool IsShown()
    {
        if (!_guides.IsAnyTutorialRunning) _game.Resolve<PaxUISystem>().HideTopMostMenu();
        if (!_guides.IsAnyTutorialRunning) _guides.TryStartAnyTutorial();
        if (_guides.ActiveTutorial is { } guide) GuideStarts.TryAdd(guide.Id, Minutes);
        return _guides.IsAnyTutorialRunning;
    }

    /// <summary>It leaves to a guide what that is about.</summary>
    private bool WaitsForGuide(string guide) => _habits.HasGuides && !_game.Resolve<ITutorialProgressService>().IsCompleted(guide);

    private bool HasWonACase => _game.Resolve<StatisticsSystem>() is var counters
        && counters.GetInt("CAT_HEALED") + counters.GetInt("DOG_HEALED") > 0;

    private bool Sees(string name) => _world.Scenes.FindObject(name) is not null;

    private bool Press(string name)
    {
        if (_world.Scenes.FindObject(name)?.Get<ButtonBase>() is not { Interactable: true, onClick: { } click }) return false;
        click();
        return true;
    }

    private void CountFees()
    {
        foreach (var office in _game.Resolve<IZonesSystem>().All<OfficeRoomController>())
        {
            if (office.IsWorkingOnProcedure) _atWork.Add(office);
            else if (_atWork.Remove(office)) Fees += office.GetReward();
        }
    }
}
