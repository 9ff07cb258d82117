using Torvane.Core;

namespace Pax.Gallery;

internal sealed partial class Player
{
    private static readonly Dictionary<string, string> s_lessons = new()
    {
        ["SHELF_FOOD"] = "NEEDS", ["DELIVERY_BOOTH_01"] = "NEEDS_DELIVERY", ["SHELF_MEDICINE"] = "RESOURCES",
    };

    /// <summary>The best of the staff and of those who would like to come. Whoever is left without an office goes.</summary>
    private void Hire()
    {
        var lawyers = _game.Resolve<LawyersSystem>();
        var hiring = _game.Resolve<LawyerHiringSystem>();
        foreach (var office in _game.Resolve<IZonesSystem>().All<OfficeRoomController>())
        {
            if (!office.IsBuilt) continue;
            var before = office.Lawyer;
            var least = before is null ? double.NegativeInfinity : Worth(before, office);
            var candidate = _game.Resolve<LawyerDraftSystem>().DraftCandidates.Where(candidate => !candidate.OfferReceived)
                .MaxBy(candidate => Worth(candidate.candidate, office));
            var idle = lawyers.HiredLawyers.Where(lawyer => lawyer.Office is null).MaxBy(lawyer => Worth(lawyer, office));
            if (idle is not null && Worth(idle, office) > least) lawyers.AssignLawyerToOffice(idle, office);
            else if (candidate is not null && Worth(candidate.candidate, office) > least
                && candidate.MakeOffer(hiring.GetLawyerIdealSalary(candidate.candidate)))
                lawyers.AssignLawyerToOffice(candidate.candidate, office);
            if (office.Lawyer != before)
            {
                Idle.End(_world.Clock.Time);
                if (before is not null) lawyers.FireLawyer(before);
            }
            if (_seated < 0 && office.IsLawyerAvailable) _seated = _world.Clock.Time;
        }
        foreach (var spare in lawyers.HiredLawyers.Where(lawyer => lawyer.Office is null).ToList()) lawyers.FireLawyer(spare);
    }

    /// <summary>Coins a minute: what her gifts add to the cases of that office, less her salary.</summary>
    private double Worth(LawyerController lawyer, OfficeRoomController office)
    {
        var bonuses = _game.Resolve<PaxBonusesService>();
        var income = office.GetReward() * 60 / (office.GetProcedureDuration(includeInstantJobChance: false) + 10);
        var salary = lawyer.LawyerModel.hired ? lawyer.GetSalary() : _game.Resolve<LawyerHiringSystem>().GetLawyerIdealSalary(lawyer);
        return income * Gifts(lawyer) / (office.Lawyer is { } now ? Gifts(now) : 1) - salary;

        float Gifts(LawyerController of) => 1 + of.GetAttributeBonus("TIP")
            + bonuses.GetAttributeBonuses(of, "PROFITS_", office.ProcedureType)
            + bonuses.GetAttributeBonuses(of, "WORK_SPEED_", office.ProcedureType);
    }

    /// <summary>Its own and those of the breeds.</summary>
    private void CollectGoals()
    {
        var goals = _game.Resolve<PaxQuestSystem>();
        var reached = goals.ActiveQuestGroup!.Quests.Values.FirstOrDefault(goal => goal.IsCompleted)
            ?? Enum.GetValues<ePetBreed>().Select(_game.Resolve<PetsCollectionQuestsService>().FindQuest)
                .FirstOrDefault(goal => goal?.IsCompleted == true);
        if (reached is null) return;
        goals.ClaimQuest(reached.model.id, claimed =>
        {
            if (claimed is null) return;
            GoalsCollected++;
            Idle.End(_world.Clock.Time);
            _game.Resolve<QuestRewards>().HandOver([claimed.model]);
        });
    }

    private void Shop()
    {
        var now = _world.Clock.Time;
        var rosettes = _game.Resolve<ReputationUpgradesService>();
        foreach (var upgrade in WaitsForGuide("TOKENS") ? [] : rosettes.ReputationUpgrades)
            if (rosettes.TryLevelUp(upgrade)) Idle.End(now);
        var wish = FindWishes().OrderBy(wish => wish.Price).FirstOrDefault();
        WithoutNews.Grow(now);
        if (wish.Name is not null && wish.Price <= _money.GetAmount())
        {
            if (!_savesForStray)
            {
                wish.Buy();
                if (_known.Add(wish.Name)) WithoutNews.End(now);
            }
            // Whoever saves could have bought it.
            WithoutPurchase.End(now);
            Idle.End(now);
            return;
        }
        WithoutPurchase.Grow(now);
        Idle.Grow(now);
    }

    private IEnumerable<(string Name, double Price, Action Buy)> FindWishes()
    {
        var furniture = _game.Resolve<UIImprovementsAdapter>();
        var zones = _game.Resolve<UIZonesAdapter>();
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
