namespace Torvane.Pax.Pets;

/// <summary>A stray that the player can rescue by sending the van. Price and duration depend on the rescue bay's current bonuses.</summary>
public sealed class HomelessPetModel(PaxBonusesService bonuses)
{
    /// <summary>Id of the stray's row in the table of pets.</summary>
    public string TemplateId { get; init; } = "";
    public string Name { get; init; } = "";
    public List<PetTagModel> Tags { get; init; } = [];

    /// <summary>Seconds that the rescue takes without bonuses.</summary>
    public int RescueDuration { get; init; }

    /// <summary>Price of the rescue in coins, without bonuses.</summary>
    public double BaseRescueCost { get; init; }

    /// <summary>Price of the rescue in coins, after the rescue bay's current discount.</summary>
    public double RescueCost => BaseRescueCost * bonuses.GetRescueCostMultiplier();

    /// <summary>Seconds that the player would wait for the rescue at the bay's current speed, rounded up.</summary>
    public int RescueDurationUnscaled =>
        (int)MathF.Ceiling(RescueDuration / (1 + bonuses.GetWorkSpeedBonus(PaxZonesConstants.RESCUE_ID)));
}

/// <summary>Save record of <see cref="RescueService"/> and <see cref="PetDraftSystem"/>.</summary>
public sealed class RescueSaveModel
{
    public List<RescueSlotSaveModel> slotSaves = [];
    public RescueDailyChecksSaveModel dailyChecksSaveModel = new();

    /// <summary>Seconds until other strays are offered.</summary>
    public float timeLeft;

    /// <summary>How many more times the player can replace the strays by watching a video.</summary>
    public int videosLeft;

    /// <summary>Server time, in seconds, at which <see cref="videosLeft"/> was last reset because a day had passed.</summary>
    public int lastTimestamp;
}

public sealed class RescueSlotSaveModel
{
    public HomelessPetSaveModel? pet;

    /// <summary>An <see cref="eRescueStatus"/> as a number.</summary>
    public int status;
    public float timeLeft;
}

public sealed class HomelessPetSaveModel
{
    public string templateId = "";

    /// <summary>Not read: the row of <see cref="templateId"/> says which type the stray has.</summary>
    public int petType;
    public string name = "";
    public int rescueDuration;

    /// <summary><see cref="HomelessPetModel.BaseRescueCost"/>: coins, without bonuses.</summary>
    public double rescueCost;
    public List<PetTagSaveModel> tags = [];
}

public sealed class RescueDailyChecksSaveModel
{
    public int DailyReportCount;
    public int DailyVideosCount;
    public int LastDayChecked;
}
