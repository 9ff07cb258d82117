using Pax.Engine;
using Torvane.Core;
using Torvane.UI;

namespace Pax.Gallery;

/// <summary>
/// Plays by the rules, and without a gem: gives every office the lawyer who brings it most, buys the cheapest wish as soon as it
/// can, looks after the animals, and collects what came in while it was away. It notes how long it had nothing to afford, and how long it bought nothing new.
/// </summary>
internal sealed partial class Player : IDisposable
{
    /// <summary>Seconds between two looks around.</summary>
    private const float Pause = 1;

    private static readonly Dictionary<string, string> s_lessons = new()
    {
        ["SHELF_FOOD"] = "NEEDS", ["DELIVERY_BOOTH_01"] = "NEEDS_DELIVERY", ["SHELF_MEDICINE"] = "RESOURCES",
    };

    /// <summary>In which its goals get their button.</summary>
    private const double MinuteOfGoals = 16;

    /// <summary>In minutes, two of them a day.</summary>
    private const double Sitting = 75;

    private readonly World _world;
    private readonly bool _hasGuides;
    private readonly Services _game;
    private readonly ITutorialsSystem _guides;
    private readonly HashSet<string> _known = [];
    private readonly HashSet<OfficeRoomController> _atWork = [];
    private readonly PaxCurrencyController _money;
    private readonly double _start;
    private int _absences;
    private double _collected, _lastPurchase, _lastNews, _seated = -1;

    /// <param name="hasGuides">Does first what it is shown, then plays on.</param>
    public Player(bool hasGuides = false)
    {
        (_world, _hasGuides) = (new World(), hasGuides);
        if (hasGuides) UiEntries.PlayGuided("0.5")(_world);
        else UiEntries.Play(_world);
        while (_world.Scenes.FindObject("SplashScreen") is not null) _world.Step(0.02f);
        _game = _world.Scenes.Find("Game")!.Services!;
        _guides = _game.Resolve<ITutorialsSystem>();
        _money = _game.Resolve<CurrencyService>().MoneyController;
        _start = _lastPurchase = _lastNews = _world.Clock.Time;
        _game.Resolve<PaxBalanceService>().SalariesPaid += amount => Salaries += amount;
    }

    public double Minutes => (_world.Clock.Time - _start) / 60;
    public double SecondsToFirstFee { get; private set; }

    /// <summary>The minute in which each guide came.</summary>
    public Dictionary<string, double> GuideStarts { get; } = [];
    public double LongestWait { get; private set; }
    public double LongestWithoutNews { get; private set; }
    public int Stars => _game.Resolve<IPrestigeService>().CurrentPrestige;
    public int Reputation => _game.Resolve<IReputationSystem>().GetReputationLevel().visualLevel;

    public int GoalsCollected { get; private set; }

    /// <summary>Coins that came in while it played, without those the vault had no room for.</summary>
    public double Earned => _money.GetAccumulatedAmount() - _collected;

    /// <summary>What the cases that were won brought, and what the lawyers were paid.</summary>
    public double Fees { get; private set; }
    public double Salaries { get; private set; }

    public void Dispose() => _world.Dispose();

    /// <summary>In minutes of play. After each sitting the practice is left alone, and what it earned is collected.</summary>
    public void PlayUntil(double minute)
    {
        while (Minutes < minute)
        {
            if (Minutes >= (_absences + 1) * Sitting) Leave();
            for (var step = 0f; step < Pause; step += 0.1f) _world.Step(0.1f);
            if (SecondsToFirstFee == 0 && HasWonACase) SecondsToFirstFee = _world.Clock.Time - _seated;
            using var _ = _world.Loop.Enter();
            CountFees();
            if (IsThanked() || IsShown()) continue;
            Hire();
            Collect();
            CareForAnimals();
            Shop();
        }
    }

    private void Collect()
    {
        var goals = _game.Resolve<PaxQuestSystem>();
        if (Minutes < MinuteOfGoals || goals.ActiveQuestGroup!.Quests.Values.FirstOrDefault(goal => goal.IsCompleted) is not { } reached) return;
        goals.ClaimQuest(reached.model.id, claimed =>
        {
            if (claimed is null) return;
            GoalsCollected++;
            _game.Resolve<QuestRewards>().HandOver([claimed.model]);
        });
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

    /// <summary>Between two purchases it closes what is open and looks at the city: then the next guide may come.</summary>
    private bool IsShown()
    {
        if (!_guides.IsAnyTutorialRunning) _game.Resolve<PaxUISystem>().HideTopMostMenu();
        if (!_guides.IsAnyTutorialRunning) _guides.TryStartAnyTutorial();
        if (_guides.ActiveTutorial is { } guide) GuideStarts.TryAdd(guide.Id, Minutes);
        return _guides.IsAnyTutorialRunning;
    }

    /// <summary>It leaves to a guide what that is about.</summary>
    private bool WaitsForGuide(string guide) => _hasGuides && !_game.Resolve<ITutorialProgressService>().IsCompleted(guide);

    private bool HasWonACase => _game.Resolve<StatisticsSystem>() is var counters
        && counters.GetInt("CAT_HEALED") + counters.GetInt("DOG_HEALED") > 0;

    private void Leave()
    {
        using var _ = _world.Loop.Enter();
        var (hours, before) = (_absences++ % 2 == 0 ? 8 : 13.5, _money.GetAccumulatedAmount());
        _money.AddAmount(_game.Resolve<IAwayService>().SimulateGame((int)(hours * 3600)).MoneyBalance);
        _collected += _money.GetAccumulatedAmount() - before;
    }

    private void CountFees()
    {
        foreach (var office in _game.Resolve<IZonesSystem>().All<OfficeRoomController>())
        {
            if (office.IsWorkingOnProcedure) _atWork.Add(office);
            else if (_atWork.Remove(office)) Fees += office.GetReward();
        }
    }

    private void Hire()
    {
        var (lawyers, hiring) = (_game.Resolve<LawyersSystem>(), _game.Resolve<LawyerHiringSystem>());
        foreach (var office in _game.Resolve<IZonesSystem>().All<OfficeRoomController>())
        {
            if (!office.IsBuilt) continue;
            var candidate = _game.Resolve<LawyerDraftSystem>().DraftCandidates.Where(candidate => !candidate.OfferReceived)
                .MaxBy(candidate => Worth(candidate.candidate, office));
            if (office.Lawyer is null && lawyers.HiredLawyers.FirstOrDefault(lawyer => lawyer.Office is null) is { } idle)
                lawyers.AssignLawyerToOffice(idle, office);
            else if (candidate is not null && (office.Lawyer is not { } now || Worth(candidate.candidate, office) > Worth(now, office))
                && candidate.MakeOffer(hiring.GetLawyerIdealSalary(candidate.candidate)))
            {
                var before = office.Lawyer;
                lawyers.AssignLawyerToOffice(candidate.candidate, office);
                if (before is not null) lawyers.FireLawyer(before);
            }
            if (_seated < 0 && office.IsLawyerAvailable) _seated = _world.Clock.Time;
        }
    }

    /// <summary>Coins a minute: what her gifts add to the cases of that office, less her salary.</summary>
    private double Worth(LawyerController lawyer, OfficeRoomController office)
    {
        var income = office.GetReward() * 60 / (office.GetProcedureDuration(includeInstantJobChance: false) + 10);
        var salary = lawyer.LawyerModel.hired ? lawyer.GetSalary() : _game.Resolve<LawyerHiringSystem>().GetLawyerIdealSalary(lawyer);
        return income * Gifts(lawyer) / (office.Lawyer is { } now ? Gifts(now) : 1) - salary;

        float Gifts(LawyerController of) => 1 + of.GetAttributeBonus("TIP")
            + of.GetAttributeBonus("PROFITS_ANY") + of.GetAttributeBonus($"PROFITS_{office.ProcedureType}")
            + of.GetAttributeBonus("WORK_SPEED_ANY") + of.GetAttributeBonus($"WORK_SPEED_{office.ProcedureType}");
    }

    private void Shop()
    {
        var shop = _game.Resolve<ReputationUpgradesService>();
        foreach (var upgrade in WaitsForGuide("TOKENS") ? [] : shop.ReputationUpgrades) shop.TryLevelUp(upgrade);
        var now = _world.Clock.Time;
        var wishes = FindWishes().OrderBy(wish => wish.Price).ToList();
        LongestWithoutNews = Math.Max(LongestWithoutNews, now - _lastNews);
        if (wishes.Count > 0 && wishes[0].Price <= _money.GetAmount())
        {
            wishes[0].Buy();
            if (_known.Add(wishes[0].Name)) _lastNews = now;
            _lastPurchase = now;
        }
        else LongestWait = Math.Max(LongestWait, now - _lastPurchase);
    }

    private IEnumerable<(string Name, double Price, Action Buy)> FindWishes()
    {
        var (furniture, zones) = (_game.Resolve<UIImprovementsAdapter>(), _game.Resolve<UIZonesAdapter>());
        var hasTeam = _game.Resolve<IBuildersService>().ThereIsAnyIdle;
        foreach (var room in _game.Resolve<IZonesSystem>().All<BaseRoomController>())
        {
            foreach (var piece in room.IsBuilt ? furniture.GetUIImprovementModels(room) : [])
                if (piece.CanGrow && furniture.GetSolveText(room, piece) == "") yield return (
                    piece.Row.id, furniture.GetPrice(room, piece), () => furniture.ImprovementLevelUp(room, piece.Row.id));
            if (room.IsForPlayer && !room.Build.IsBuilding && room.CanLevelUp && zones.CanShowLevelUp(room)
                && (hasTeam || !zones.ZoneNeedBuildersToBuild(room)) && room.NextCost <= _money.Capacity
                && (room.IsBuilt || room.CanBuild && !(s_lessons.TryGetValue(room.model.id, out var guide) && WaitsForGuide(guide))))
                yield return ($"{room.model.id} {room.model.NextLevel}", room.NextCost, () => zones.LevelUpZone(room));
        }
        var research = _game.Resolve<InvestigationSystem>();
        if (!research.AreFreeInvestigators) yield break;
        foreach (var one in research.Investigations)
            if (!one.InProgress && !research.IsAtMaxCurrentLevel(one) && !research.IsBlocked(one))
                yield return ($"{one.Id} {one.Level}", research.GetUnlockCost(one), () => research.StartInvestigation(one));
    }
}
