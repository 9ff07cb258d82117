using System.Collections;
using Torvane.Core.Game.Utils.ExtensionMethods;

namespace Torvane.Core;

public interface ISeason : IModel, IEnumerable<ISeasonReward>
{
    SeasonStaticModel Template { get; }
    void AssociateWith(SeasonStaticModel template);

    ESeasonMode Mode { get; }
    bool ReduceEloOnRestart { get; }
    string? PrizesPrefix { get; }
    ESeasonPeriod Period { get; }
    string MessagesLanguageKey { get; }
    bool DeleteRankingOnRestart { get; }
    int RestartBaseElo { get; }
    float RestartEloFactor { get; }
    int RankingsCount { get; }
    string GetRankingName(int position);
    bool IsWeekDayIgnored(int day);

    void AddReward(ISeasonReward? reward);
    bool HasReward(ISeasonReward? reward);
    int RewardCount { get; }
    int PreSeasonDuration { get; }
}

public delegate ISeason SeasonFactory();

/// <summary>A season of rankings. <see cref="SeasonsWarehouse"/> adds its rewards.</summary>
public class Season : ISeason
{
    private readonly List<ISeasonReward> _rewards = [];

    public SeasonStaticModel Template { get; private set; } = new();
    public ESeasonMode Mode { get; private set; }
    public ESeasonPeriod Period { get; private set; }

    public string Id { get => Template.id; set => Template.id = value; }
    public bool ReduceEloOnRestart => Template.elo_reduction;
    public string? PrizesPrefix => Template.prizes_prefix;
    public string MessagesLanguageKey => Template.language_key;
    public bool DeleteRankingOnRestart => Template.delete_ranking;
    public int RestartBaseElo => Template.elo_base;
    public float RestartEloFactor => Template.elo_reduce;
    public int RankingsCount => Template.ranking_names.Length;
    public int RewardCount => _rewards.Count;
    public int PreSeasonDuration => Template.pre_season_duration;

    public void AssociateWith(SeasonStaticModel template)
    {
        Template = template;
        Mode = template.mode.ToEnum(ESeasonMode.Synchronous);
        Period = template.start.ToEnum(ESeasonPeriod.DAILY);
    }

    public string GetRankingName(int position) => Template.ranking_names.At(position, "");
    public bool IsWeekDayIgnored(int day) => Template.ignore_week_days.Contains(day);

    public void AddReward(ISeasonReward? reward)
    {
        if (reward is not null) _rewards.Add(reward);
    }

    public bool HasReward(ISeasonReward? reward) => reward is not null && _rewards.Contains(reward);

    public IEnumerator<ISeasonReward> GetEnumerator() => _rewards.GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
