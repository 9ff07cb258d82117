using Pax.Engine;
using Torvane.Core;

namespace Torvane.Pax.Economy;

/// <summary>What a goal asks for, in the player's words.</summary>
public sealed class PaxQuestSystemDescriptionService(World world)
{
    private const string Sheet = "QUEST", GroupEnding = "_GROUP";

    public string Describe(QuestStaticModel quest, QuestGroupDynamicModel group) =>
        group.template_id == PaxQuestSystem.GAME_QUEST_GROUP_ID ? DescribeMain(quest) : DescribeOfBreed(quest, group.template_id);

    public string DescribeMain(QuestStaticModel quest)
    {
        var target = quest.goal_value.At(0, 0);
        var single = quest.description + "_SINGLE";
        var key = target == 1 && world.Texts.Has(single, Sheet) ? single : quest.description;
        return string.Format(world.Texts.Get(key, Sheet), target);
    }

    /// <summary>Such a group is named after its breed, as "PUG_GROUP".</summary>
    private string DescribeOfBreed(QuestStaticModel quest, string groupId)
    {
        var end = groupId.LastIndexOf(GroupEnding, StringComparison.Ordinal);
        if (end < 0) world.Log.Error("quest group does not match expected format. Should be {BREED}_GROUP");
        else if (!Enum.TryParse(groupId[..end], out ePetBreed breed) || breed == ePetBreed.ANY || !Enum.IsDefined(breed))
            world.Log.Error($"could not parse value = {groupId[..end]} as ePetBreed");
        else return string.Format(
            world.Texts.Get(quest.description, Sheet), quest.goal_value.At(0, 0), world.Texts.Get($"PET_BREED_{breed}_NAME", "PETS"));
        return "";
    }
}
