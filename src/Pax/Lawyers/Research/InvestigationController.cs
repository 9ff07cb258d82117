using Pax.Engine;
using Torvane.Core.Game.Utils.ExtensionMethods;

namespace Torvane.Pax.Lawyers;

/// <summary>A line of research, level by level. In its row's lists the entry for the present level says what the next one takes.</summary>
/// <param name="basicFee">The fee of the cases that it makes pay more; 0 if it is about something else.</param>
public sealed class InvestigationController(InvestigationStaticModel row, int basicFee = 0)
{
    public readonly InvestigationStaticModel row = row;

    public string Id => row.id;

    /// <summary>How many levels are known.</summary>
    public int Level { get; internal set; }
    public bool InProgress { get; internal set; }

    /// <summary>In seconds, of the level that is being looked into.</summary>
    public float UnlockTimeLeft { get; internal set; }

    /// <summary>When that began. Only the order on the screen depends on it.</summary>
    public int StartTimestamp { get; internal set; }

    public bool IsUnlocked => Level > 0;
    public bool IsAtMaxLevel => Level >= row.maxLevel;
    public int UnlockTime => Next(row.unlockTime);
    public double UnlockCost => Next(row.unlockCost);

    /// <summary>As the player reads it.</summary>
    public int RequiredReputation => Next(row.requiredReputationLevel);

    public string GetFormattedValueForLevel(int level) =>
        (row.statisticValue * Math.Clamp(level, 0, row.maxLevel)).ToDotSeparated(row.valueFormat);

    public string GetName(ITexts texts) => texts.Get($"IN_{Id}_NAME", "INVESTIGATIONS");

    /// <param name="isCapped">There is no next level for now.</param>
    public string GetDescription(ITexts texts, bool isCapped = false) => string.Format(texts.Get($"IN_{Id}_DESC", "INVESTIGATIONS"),
        GrowingValue.Write(Level, IsAtMaxLevel || isCapped, GetFormattedValueForLevel), basicFee);

    public InvestigationPersistentModel GeneratePersistentData() => new()
    {
        id = Id, isUnlocked = IsUnlocked, level = Level, inProgress = InProgress, unlockTimeLeft = UnlockTimeLeft,
        startTimestamp = StartTimestamp,
    };

    public void LoadPersistentData(InvestigationPersistentModel record)
    {
        Level = record.level;
        InProgress = record.inProgress;
        UnlockTimeLeft = record.unlockTimeLeft;
        StartTimestamp = record.startTimestamp;
    }

    private T? Next<T>(T[] list) => list is [] ? default : list[Math.Clamp(Level, 0, list.Length - 1)];
}

/// <summary>One line of research, as it is saved.</summary>
public sealed class InvestigationPersistentModel
{
    public string id = "";

    /// <summary>For whoever reads the file: play goes by the level.</summary>
    public bool isUnlocked;
    public float unlockTimeLeft;
    public bool inProgress;
    public int level;
    public int startTimestamp;
}

/// <summary>The research, as it is saved.</summary>
public sealed class InvestigationSystemPersistentModel { public List<InvestigationPersistentModel> investigations = []; }
