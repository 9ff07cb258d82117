using Pax.Engine;
using Torvane.Core;

namespace Torvane.Pax.Economy;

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

    /// <summary>Description of a quest about a breed. The id of its group begins with the breed, as "PUG_GROUP".</summary>
    private string DescribeOfBreed(QuestStaticModel quest, string groupId)
    {
        var lengthOfBreed = groupId.LastIndexOf(GroupEnding, StringComparison.Ordinal);
        if (lengthOfBreed < 0)
        {
            world.Log.Error("quest group does not match expected format. Should be {BREED}_GROUP");
            return "";
        }
        if (!Enum.TryParse(groupId[..lengthOfBreed], out ePetBreed breed) || breed == ePetBreed.ANY || !Enum.IsDefined(breed))
        {
            world.Log.Error($"could not parse value = {groupId[..lengthOfBreed]} as ePetBreed");
            return "";
        }
        var breedName = world.Texts.Get($"PET_BREED_{breed}_NAME", "PETS");
        return string.Format(world.Texts.Get(quest.description, Sheet), quest.goal_value.At(0, 0), breedName);
    }
}
