using Pax.Engine;

namespace Torvane.Pax.Economy;

/// <summary>
/// Tells the player what he has reached: on the button of the goals, and by one banner for each goal on each machine.
/// </summary>
public sealed class PaxQuestEventListener(
    PaxUISystem uiSystem, World world, PaxQuestSystem quests, NotificationsService notifications,
    UIButtonVisibilityService visibility, QuestsMenuController menu, PetsCollectionQuestsService albumQuests,
    IPetScreens petScreens) : IQuestEventListener
{
    private const string Preference = "QUEST_NOTIFICATION_", Sheet = "NOTIFICATIONS";

    private readonly List<QuestController> _reached = [];

    public void OnQuestComplete(QuestController quest)
    {
        _reached.Add(quest);
        if (uiSystem.IsMenuOpen) TellWhatIsReached(); // The main screen looks anew only once it is back, and he may have seen it by then.
        uiSystem.MainMenu.Refresh();
    }

    public void OnQuestGoalCompleted(QuestController quest, int goalIndex) => uiSystem.MainMenu.Refresh();

    /// <summary>Before the player knows his goals no banner comes, and none is used up.</summary>
    public void TellWhatIsReached()
    {
        if (_reached.Count == 0 || !visibility.IsEnabled(QuestsMenu.Button)) return;
        foreach (var quest in _reached)
            if (IsRewardWaiting(quest)) SendBanner(quest);
        _reached.Clear();
    }

    private void SendBanner(QuestController quest)
    {
        var key = Preference + quest.GetStaticModel().id;
        if (world.Preferences.Has(key)) return;
        world.Preferences.Set(key, 1);
        // Rewards for a breed lie in the album.
        var breed = albumQuests.FindBreed(quest);
        var (text, icon) = breed is null ? ("QUEST_COMPLETED_DESC", "icon_header_objectives")
            : ("QUEST_COMPLETED_ALBUM_DESC", PetsCategoryUtils.GetCategoryHeaderIconName(ePetsSubMenuType.COLLECTION));
        notifications.EnqueueNotification(new NotificationModel(
            quest, () => world.Texts.Get("QUEST_COMPLETED_TITLE", Sheet),
            () => string.Format(world.Texts.Get(text, Sheet), quests.GetQuestDescription(quest)), icon, () =>
            {
                if (breed is { } known) petScreens.ShowInAlbum(known);
                else menu.ShowMenu();
            }, () => IsRewardWaiting(quest)));
    }

    private static bool IsRewardWaiting(QuestController quest) => quest is { IsCompleted: true, model.is_claimed: false };
}

/// <summary>How many goals wait to be collected. They are all counted anew each time that the main screen asks.</summary>
public sealed class QuestsAlertCalculator(PaxQuestSystem quests, PaxQuestEventListener listener) : IAlertsCalculator
{
    public int CalculateNumberOfAlerts()
    {
        if (quests.ActiveQuestGroup is not { } goals) return 0;
        quests.RefreshAllGroups();
        listener.TellWhatIsReached();
        var reached = 0;
        for (var at = 0; at < goals.TotalQuests; at++)
            if (goals.Quests.GetAt(at).Value.IsCompleted) reached++;
        return reached;
    }
}
