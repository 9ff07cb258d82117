using Pax.Engine;
using Torvane.Core;
using Torvane.Online;

namespace Torvane.Pax.Economy;

/// <summary>
/// Called by <see cref="UIQuestsAdapter"/> when a claim has ended and the player can see the result. Not called if the game has ended before, or
/// if the claim fails because the player has logged in on another device.
/// </summary>
public interface IPaxUIQuestListener
{
    void OnQuestClaimedSuccess();
    void OnQuestClaimedError();
}

/// <summary>Claims a quest's reward from the server while a loading popup is open, and hands the reward over.</summary>
public sealed class UIQuestsAdapter(
    World world, PaxQuestSystem quests, IAnalyticsProvider analytics, AnalyticToolsService tools, SessionGuard session,
    GameSystem game, RestartManager restartManager)
{
    private bool _isClaiming;

    [Inject] private readonly QuestRewards _rewards = null!;
    [Inject] private readonly LoadingPopupController _loadingPopup = null!;
    [Inject] private readonly GenericPopupController _popup = null!;

    /// <summary>Claims the reward of a quest. Fails at once while another claim or a payment is running.</summary>
    /// <param name="isOfBreed">Whether the quest is about a breed. Analytics gets fewer events about these.</param>
    public void ClaimQuest(QuestController quest, IPaxUIQuestListener listener, bool isOfBreed = false)
    {
        if (_isClaiming || restartManager.isPaying)
        {
            listener.OnQuestClaimedError(); // So that the button, which waits for an answer, is enabled again.
            return;
        }
        _isClaiming = true;
        world.Loop.Start(() => ClaimAndHandOver(quest, listener, isOfBreed));
    }

    private async AsyncTask ClaimAndHandOver(QuestController quest, IPaxUIQuestListener listener, bool isOfBreed)
    {
        using var payment = restartManager.BeginPayment();
        try
        {
            var claimed = await _loadingPopup.WaitFor<QuestController>(answer =>
            {
                if (game.IsPlaying) quests.ClaimQuest(quest.model.id, claimed => HandOverAndEndPayment(claimed, answer));
                else answer(null);
            });
            if (!game.IsPlaying) return;
            if (claimed is not null) OnQuestClaimedSuccess(quest, listener, isOfBreed);
            else if (!session.IsOnAnotherDevice) OnQuestClaimedError(listener);
        }
        finally { _isClaiming = false; }

        // Saves the reward and ends the payment before the popup closes, so that the game may end from then on. If the game has ended
        // before the answer, the reward is handed over when play begins again.
        void HandOverAndEndPayment(QuestController? claimed, Action<QuestController?> answer)
        {
            try
            {
                if (claimed is not null && game.IsPlaying) _rewards.HandOver([claimed.model]);
            }
            finally
            {
                payment.Dispose();
                answer(claimed);
            }
        }
    }

    private void OnQuestClaimedSuccess(QuestController quest, IPaxUIQuestListener listener, bool isOfBreed)
    {
        SendClaimAnalytics(quest.GetStaticModel(), isOfBreed);
        listener.OnQuestClaimedSuccess();
    }

    private void OnQuestClaimedError(IPaxUIQuestListener listener)
    {
        var texts = world.Texts;
        _popup.ShowMenu(
            texts.Get("UI_CLAIM_QUEST_ERROR_TITLE"), texts.Get("UI_CLAIM_QUEST_ERROR"), texts.Get("UI_CONTINUE"), showIcon: true);
        listener.OnQuestClaimedError();
    }

    private void SendClaimAnalytics(QuestStaticModel row, bool isOfBreed)
    {
        if (!isOfBreed) SendGains(row);
        if (row.reward_resource.At(0, "") is CurrencyService.GEMS_CURRENCY or CurrencyService.TOKEN_CURRENCY)
            analytics.SendEvent(new ResourceEvent(ResourceEvent.EType.Addition,
                isOfBreed ? "PetQuests" : "Quests", row.id, row.reward_amount.At(0, 0), row.reward_resource[0]));
    }

    private void SendGains(QuestStaticModel row)
    {
        var rank = tools.Rank;
        foreach (var (resource, amount) in row.reward_resource.Zip(row.reward_amount))
        {
            PaxEvent? gain = resource switch
            {
                CurrencyService.GEMS_CURRENCY =>
                    new GainGemsEvent(GainGemsEvent.eGainGamsEventType.QUEST, row.description, rank, amount),
                CurrencyService.TOKEN_CURRENCY =>
                    new GainTokensEvent(GainTokensEvent.eGainTokensCategory.QUEST, row.description, rank, amount),
                QuestRewards.Consumable =>
                    new GainConsumableEvent(GainConsumableEvent.eGainConsumableCategory.QUEST, row.description, rank, amount),
                _ => null,
            };
            if (gain is not null) analytics.SendEvent(gain);
        }
        analytics.SendEvent(new QuestEvent(row.description, rank, tools.GetTimeInHoursFromRegister()));
    }
}
