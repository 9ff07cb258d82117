using Torvane.Core;

namespace Torvane.Pax.Pets;

public sealed record CollectionQuestUIModel(
    string text, string visualProgress, bool completed, float progress, string rewardType, int rewardAmount,
    string rewardExternalId);

/// <param name="hasMoreQuests">Others come after this one.</param>
public sealed record CollectionQuestsUIModel(CollectionQuestUIModel? activeQuest, bool hasMoreQuests);

public sealed partial class PetsCollectionUIAdapter
{
    /// <summary>The server lists only the one that is open.</summary>
    public CollectionQuestsUIModel GetBreedQuestsInfo(ePetBreed breed)
    {
        if (album.FindQuest(breed) is not { } quest) return new CollectionQuestsUIModel(null, hasMoreQuests: false);
        var all = data.questGroups.GetValueOrDefault(PetsCollectionQuestsService.GetGroupId(breed))?.quests ?? [];
        var place = Array.IndexOf(all, quest.GetStaticModel().id);
        return new CollectionQuestsUIModel(CreateQuestUIModel(quest), hasMoreQuests: place >= 0 && place < all.Length - 1);
    }

    public bool IsAnyPetQuestClaimable() =>
        Enum.GetValues<ePetBreed>().Any(breed => breed != ePetBreed.ANY && album.FindQuest(breed)?.IsCompleted == true);

    private CollectionQuestUIModel CreateQuestUIModel(QuestController quest)
    {
        var record = quest.model;
        var row = (PaxQuestStaticModel)quest.GetStaticModel();
        return new CollectionQuestUIModel(
            quests.GetQuestDescription(quest), record.visual_progress?.FirstOrDefault() ?? "", record.is_completed,
            record.progress?.FirstOrDefault() ?? 0, row.reward_resource.FirstOrDefault() ?? "", row.reward_amount.FirstOrDefault(),
            row.rewardExternalId.FirstOrDefault() ?? "");
    }
}
