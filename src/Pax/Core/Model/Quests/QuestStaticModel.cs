namespace Torvane.Core;

/// <summary>What a quest asks for and gives. The goal arrays run side by side, and so do the reward arrays.</summary>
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
