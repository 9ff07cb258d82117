namespace Torvane.Pax.Pets;

/// <summary>A stray that the van could fetch. Its price and its way follow the bonuses that the rescue bay has at the moment.</summary>
public sealed class HomelessPetModel(PaxBonusesService bonuses)
{
    public string TemplateId { get; init; } = "";
    public string Name { get; init; } = "";
    public List<PetTagModel> Tags { get; init; } = [];

    /// <summary>Seconds of the van's work.</summary>
    public int RescueDuration { get; init; }
    public double BaseRescueCost { get; init; }

    public double RescueCost => BaseRescueCost * bonuses.GetRescueCostMultiplier();

    /// <summary>Seconds that the player waits.</summary>
    public int RescueDurationUnscaled =>
        (int)MathF.Ceiling(RescueDuration / (1 + bonuses.GetWorkSpeedBonus(PaxZonesConstants.RESCUE_ID)));
}

/// <summary>The strays on offer, as they are saved, with the time to the next ones.</summary>
public sealed class RescueSaveModel
{
    public List<RescueSlotSaveModel> slotSaves = [];
    public RescueDailyChecksSaveModel dailyChecksSaveModel = new();
    public float timeLeft;
    public int videosLeft;
    public int lastTimestamp;
}

public sealed class RescueSlotSaveModel
{
    public HomelessPetSaveModel? pet;
    public int status;
    public float timeLeft;
}

public sealed class HomelessPetSaveModel
{
    public string templateId = "";
    public int petType;
    public string name = "";
    public int rescueDuration;

    /// <summary>Before any bonus.</summary>
    public double rescueCost;
    public List<PetTagSaveModel> tags = [];
}

public sealed class RescueDailyChecksSaveModel
{
    public int DailyReportCount;
    public int DailyVideosCount;
    public int LastDayChecked;
}
