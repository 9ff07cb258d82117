using Torvane.Core;
using Torvane.Pax.Utils;
using SeasonStaticModel = Torvane.Pax.Game.SeasonStaticModel;

namespace Torvane.Pax.Commerce;

public enum ePrizeType { MONEY, GEMS, SKILL_CHARGE, SKILL_LEVEL, CLUE, TEACHERTOKEN }

/// <summary>One of a season's prizes. They lie in pairs: first the one that needs the pass, then the free one.</summary>
/// <param name="goal">Season points.</param>
/// <param name="prizeId">The skill that it brings, or the last word of the case.</param>
/// <param name="listIndex">As the server knows it.</param>
public sealed record SeasonPrizeModel(string type, double goal, string prizeId, int amount, int listIndex)
{
    public bool isPremium => IsPremiumAt(listIndex);
    public ePrizeType Type => Enum.TryParse<ePrizeType>(type.ToUpperInvariant(), out var known) ? known : ePrizeType.MONEY;

    /// <summary>What is wrong with a row that says otherwise; none if it agrees.</summary>
    public static string? FindFault(int listIndex, bool isCalledPremium) => isCalledPremium == IsPremiumAt(listIndex) ? null
        : isCalledPremium ? "Odd index should NOT be premium" : "Pair index should be premium";

    private static bool IsPremiumAt(int listIndex) => listIndex % 2 == 0;
}

/// <summary>A season, and how far the player is in it.</summary>
public sealed class SeasonModel(SeasonStaticModel row)
{
    public SeasonStaticModel StaticModel => row;
    public IReadOnlyList<SeasonPrizeModel> Prizes { get; } =
    [
        .. row.prizeGoals.Select((goal, place) => new SeasonPrizeModel(
            row.prizeTypes.At(place, ""), goal, row.prizeIds.At(place, ""), row.prizeAmounts.At(place, 0), place)),
    ];

    /// <summary>In the server's time; 0 while it waits.</summary>
    public int StartTimestamp { get; set; }
    public int SeasonPoints { get; set; }

    /// <summary>Nothing more can be reached in it. Prizes may still wait.</summary>
    public bool Completed { get; set; }

    public int DurationInSeconds => TimeUtils.DaysToSeconds(row.durationInDays);
    public int EndTimestamp => StartTimestamp + DurationInSeconds;
}

public sealed class SeasonsSystemPersistentModel
{
    public SeasonPersistentModel? currentSeason;
    public int completedSeasons;
    public int lastSeasonEndTimestamp;
}

public sealed class SeasonPersistentModel
{
    public string id = "";
    public int startTimestamp;
    public double seasonPoints;
    public bool completed;
}
