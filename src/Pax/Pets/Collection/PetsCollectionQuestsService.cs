using Pax.Engine;

namespace Torvane.Pax.Pets;

/// <summary>What the player shall do for each breed. The server lists only the goal that is open.</summary>
public sealed class PetsCollectionQuestsService(PaxQuestSystem quests, UIQuestsAdapter claims, World world)
{
    /// <summary>A breed's goal has come nearer, or its reward was taken.</summary>
    public event Action? QuestsChanged;

    public static string GetGroupId(ePetBreed breed) => $"{breed}_GROUP";

    /// <summary>None for a goal that stands in no breed's group.</summary>
    public static ePetBreed? FindBreed(PaxGameStaticModel data, string goalId) => Enum.GetValues<ePetBreed>().Cast<ePetBreed?>()
        .FirstOrDefault(breed => data.questGroups.GetValueOrDefault(GetGroupId(breed!.Value))?.quests.Contains(goalId) == true);

    /// <summary>To be called when an animal of this breed has moved in, was cared for, or has found a family.</summary>
    public void UpdateQuest(ePetBreed breed)
    {
        quests.RefreshById(GetGroupId(breed));
        TellChange();
    }

    /// <summary>None once all rewards are taken.</summary>
    public QuestController? FindQuest(ePetBreed breed) =>
        quests.GetQuestGroup(GetGroupId(breed)) is { } group && group.QuestsOrder.FirstOrDefault() is { } id
        && group.Quests.TryGetValue(id, out var quest) && !quest.model.is_claimed ? quest : null;

    /// <summary>None for a goal that isn't the open one of any breed.</summary>
    public ePetBreed? FindBreed(QuestController quest) =>
        Enum.GetValues<ePetBreed>().Cast<ePetBreed?>().FirstOrDefault(breed => FindQuest(breed!.Value)?.model.id == quest.model.id);

    /// <summary>The reward is handed over like that of any goal.</summary>
    public void ClaimReward(ePetBreed breed)
    {
        if (FindQuest(breed) is { } quest) claims.ClaimQuest(quest, new Claim(this), isOfBreed: true);
    }

    private void TellChange() => world.Log.Tell(QuestsChanged, static listener => listener(), "The album");

    private sealed class Claim(PetsCollectionQuestsService album) : IPaxUIQuestListener
    {
        public void OnQuestClaimedSuccess() => album.TellChange();
        public void OnQuestClaimedError() => album.TellChange();
    }
}
