namespace Torvane.Core;

/// <summary>
/// The goals and rewards of a quest. Elements with the same index in the `goal_…` arrays describe one goal, and in the `reward_…` arrays one
/// reward.
/// </summary>
public class QuestStaticModel
{
    public string id = "";
    public bool resolved_at_server;
    public string description = "";
    public string[] reward_resource = [];
    public int[] reward_amount = [];
    public string[] goal_check = [];
    public string[] goal_context = [];
    public string[] goal_parameter = [];
    public int[] goal_value = [];
    public string reward_gacha = "";
    public string reward_chest = "";
    public int xp;
}
