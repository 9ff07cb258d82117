using Torvane.Core.Game.Utils.ExtensionMethods;

namespace Torvane.Core;

public enum EContext { NONE, GLOBAL, LOCAL }

/// <summary>
/// A quest of the player: the designers' template together with his progress. Goals and rewards are read by index. An index without a value returns
/// 0, an empty text or "none".
/// </summary>
public class Quest(QuestStaticModel template, QuestDynamicModel data) : IModel
{
    private const string None = "none";

    public delegate Quest Factory(QuestStaticModel template, QuestDynamicModel data);

    public QuestStaticModel Template => template;
    public QuestDynamicModel Data => data;
    public string[] GoalCheck { get; } = [.. template.goal_check];
    public EContext[] GoalContext { get; } = [.. template.goal_context.Select(context => context.ToEnum(EContext.NONE))];

    public string Id { get => data.id; set => data.id = value; }
    public string DefinitionKey => template.id + "_DEFINITION";
    public int StartTime { get => data.start_time; set => data.start_time = value; }
    public bool IsCompleted { get => data.is_completed; set => data.is_completed = value; }
    public bool IsClaimed { get => data.is_claimed; set => data.is_claimed = value; }
    public bool IsCheckedInServer => template.resolved_at_server;
    public bool IsCheckedInClient => !IsCheckedInServer;
    public int RewardsCount => template.reward_resource.Length;
    public int ChecksCount => template.goal_check.Length;
    public string RewardGachaId => template.reward_gacha;
    public string RewardChestId => template.reward_chest;
    public bool HasRewardGacha => RewardGachaId is not ("" or None);

    public bool GetIsServerQuest() => IsCheckedInServer;
    public string GetCheckType(int goal) => GoalCheck.At(goal, None);
    public EContext GetContext(int goal) => GoalContext.At(goal, EContext.NONE);
    public string GetParameter(int goal) => template.goal_parameter.At(goal, "");
    public int GetTargetValue(int goal) => template.goal_value.At(goal, 0);
    public int GetInitialValue(int goal) => data.goal_start_amount.At(goal, 0);
    public float GetProgress(int goal) => data.progress.At(goal, 0);
    public string GetVisualProgress(int goal) => data.visual_progress.At(goal, "");
    public string GetResourceRewardId(int reward) => template.reward_resource.At(reward, None);
    public int GetResourceRewardAmount(int reward) => template.reward_amount.At(reward, 0);
}
