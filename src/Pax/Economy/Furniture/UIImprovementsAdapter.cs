using Pax.Engine;
using Torvane.Core.Game.Utils;

namespace Torvane.Pax.Economy;

/// <summary>A piece of furniture over all levels of its room that were reached.</summary>
public sealed class UIImprovementModel
{
    /// <summary>As the present level of the room offers it, else an earlier one, else the first later one.</summary>
    public ImprovementStaticModel Row { get; internal set; } = null!;

    /// <summary>What can be bought now, if the room's level offers it.</summary>
    public ImprovementModel? Current { get; internal set; }
    public int Level { get; internal set; }
    public int MaxLevel { get; internal set; }

    /// <summary>The room has to grow first, to this level; 0 if it needn't.</summary>
    public int RequiredZoneLevel { get; internal set; }

    public string Element => Row.roomElementId;
    public bool IsLocked => RequiredZoneLevel > 0;
    public bool CanGrow => Current is { IsAtMaxLevel: false };
}

/// <summary>What screens ask about furniture: what there is for a room, what it costs, and what has to come first.</summary>
public sealed class UIImprovementsAdapter(
    ImprovementsSystem improvements, ImprovementPrizes prizes, CurrencyService currencies, IInvestigationKnowledge investigations,
    PaxBonusesService bonuses, World world)
{
    /// <summary>All that the room will ever hold, in the order in which it is offered.</summary>
    public IReadOnlyList<UIImprovementModel> GetUIImprovementModels(BaseRoomController room)
    {
        var models = new OrderedDictionary<string, UIImprovementModel>();
        var present = room.Improvements.TierIndex + 1;
        foreach (var (level, row) in improvements.FindAll(room.model.template.improvementTiers))
        {
            if (!models.TryGetValue(row.roomElementId, out var model))
                models.Add(row.roomElementId, model = new UIImprovementModel { Row = row, RequiredZoneLevel = level });
            if (level > present) continue;
            var current = level == present ? room.Improvements.GetImprovement(row.id) : null;
            model.Row = row;
            model.Current = current;
            model.RequiredZoneLevel = 0;
            model.Level += current?.Level ?? row.maxLevel;
            model.MaxLevel += row.maxLevel;
        }
        return models.Values;
    }

    public double GetPrice(BaseRoomController room, UIImprovementModel model) =>
        model.CanGrow ? room.Improvements.GetLevelUpPrice(model.Row.id) : 0;

    /// <summary>The lowest price of what can be bought for the room now; endless if there is nothing.</summary>
    public double FindCheapest(BaseRoomController room) => FindCheapestPiece(room).Price;

    public (string Element, double Price) FindCheapestPiece(BaseRoomController room) => GetUIImprovementModels(room)
        .Where(model => model.CanGrow && GetSolveText(room, model) == "")
        .Select(model => (model.Element, GetPrice(room, model))).Append(("", double.PositiveInfinity)).MinBy(piece => piece.Item2);

    /// <summary>The first piece with that effect which can be bought for the room now, whatever it costs; empty for none.</summary>
    public string FindOffer(BaseRoomController room, eBonusType effect) => GetUIImprovementModels(room).FirstOrDefault(model =>
        model.CanGrow && BonusNames.Parse(model.Row.statisticId) == effect && GetSolveText(room, model) == "")?.Element ?? "";

    public bool CanAffordPrice(double price) => currencies.MoneyController.CanAffordCurrencyPrice(price);

    /// <summary>What has to be done elsewhere before it can be bought; empty if nothing.</summary>
    public string GetSolveText(BaseRoomController room, UIImprovementModel model)
    {
        if (!model.CanGrow) return "";
        var id = model.Row.requiredInvestigationId;
        var level = model.Row.requiredInvestigationLevel;
        var price = GetPrice(room, model);
        List<string> missing = [];
        if (id != "" && !investigations.IsInvestigationUnlocked(id, level)) missing.Add(string.Format(
            world.Texts.Get("UI_DEPENDENCY_INVESTIGATION_SHORT"), world.Texts.Get($"IN_{id}_NAME", "INVESTIGATIONS"), level));
        if (price > currencies.MoneyController.Capacity)
            missing.Add(string.Format(world.Texts.Get("UI_DEPENDENCY_VAULT_SHORT"), price.ToDotSeparated("N0")));
        return string.Join('\n', missing);
    }

    /// <summary>The coins that come with the next purchase, if not all of them fit; else nothing.</summary>
    public string GetLostPrize(BaseRoomController room, UIImprovementModel model)
    {
        if (!model.CanGrow || room.Improvements.CurrentTier is not { } tier || tier.GetPendingPrizeIndex() >= 0) return "";
        var next = tier.GetPendingPrizeIndex(more: 1);
        if (next < 0 || tier.staticModel.prizeResource[next] != CurrencyService.MONEY_CURRENCY) return "";
        double amount = tier.staticModel.prize[next];
        var freed = GetPrice(room, model) + GetGrowthOfVault(room, model);
        var fits = world.Texts.TellWhatFits(currencies.MoneyController.FindRoomFor(amount, freed), amount);
        return fits == "" ? "" : $"<sprite name=star> +{amount.ToDotSeparated("N0")}{fits}";
    }

    /// <summary>Furniture of the vault acts before its prize comes.</summary>
    private double GetGrowthOfVault(BaseRoomController room, UIImprovementModel model) =>
        room.model.id == PaxZonesConstants.VAULT_ID && BonusNames.Parse(model.Row.statisticId) == eBonusType.UPGRADE_CAPACITY
            ? model.Row.statisticValue * bonuses.GetTotalCapacityMultiplier() : 0;

    public bool ImprovementLevelUp(BaseRoomController room, string improvementId)
    {
        if (!room.Improvements.LevelUpImprovement(improvementId)) return false;
        prizes.ClaimDue(room);
        return true;
    }

    /// <summary>Those that the server hasn't confirmed yet are asked for again.</summary>
    public void ClaimDuePrizes(BaseRoomController room) => prizes.ClaimDue(room);
}
