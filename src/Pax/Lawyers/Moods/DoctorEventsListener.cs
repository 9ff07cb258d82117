using Pax.Engine;
using Torvane.Core;
using Torvane.Online;
using static Torvane.Globals.MiradorGlobalsConstants;

namespace Torvane.Pax.Lawyers;

/// <summary>
/// Called when a mood event takes place or is answered. Changes the lawyer's mood and wage, reports to analytics and saves the game.
/// </summary>
public sealed class DoctorEventsListener(
    LawyerHiringSystem hiring, IGlobalsSystem globals, IAnalyticsProvider analytics, GameSystem game)
{
    private const string Attributes = "Attributes", MoreSalary = "MoreSalary";

    /// <summary>Turns a happy lawyer neutral. Other moods don't change.</summary>
    public void OnAttributeGained(LawyerController lawyer)
    {
        if (MoodOf(lawyer) == eLawyerHappinessState.HAPPY) lawyer.LawyerModel.SetState(eLawyerHappinessState.NEUTRAL);
        Tell("GAIN_ATTRIBUTE", Attributes);
        game.SaveGame();
    }

    /// <summary>Turns an angry lawyer neutral. Other moods don't change.</summary>
    public void OnAttributeLost(LawyerController lawyer)
    {
        if (MoodOf(lawyer) == eLawyerHappinessState.ANGRY) lawyer.LawyerModel.SetState(eLawyerHappinessState.NEUTRAL);
        Tell("LOSE_ATTRIBUTE", Attributes);
        game.SaveGame();
    }

    public void OnRaiseRequested() => Tell("START", MoreSalary);
    public void OnOfferMade(LawyerController lawyer, float offer) => Tell("OFFER_MADE", MoreSalary, Share(offer, lawyer));

    /// <summary>
    /// Sets the new wage. The lawyer becomes happy if it is close enough to her ideal salary; otherwise an angry lawyer becomes neutral.
    /// </summary>
    public void OnOfferAccepted(LawyerController lawyer, float offer)
    {
        var model = lawyer.LawyerModel;
        var share = Share(offer, lawyer);
        var way = Math.Clamp(globals.GetFloat(HAPPY_VALUE), 0, 1);
        var enough = float.Lerp(model.baseSalary, hiring.GetLawyerIdealSalary(lawyer), way);
        var becomesHappy = offer >= enough && MoodOf(lawyer) is eLawyerHappinessState.ANGRY or eLawyerHappinessState.NEUTRAL;
        if (becomesHappy) model.SetState(eLawyerHappinessState.HAPPY);
        else if (MoodOf(lawyer) == eLawyerHappinessState.ANGRY) model.SetState(eLawyerHappinessState.NEUTRAL);
        model.baseSalary = offer;
        Tell("OFFER_ACCEPTED", MoreSalary, share);
        if (becomesHappy) Tell("OFFER_ACCEPTED_HAPPY", MoreSalary, share);
        game.SaveGame();
    }

    public void OnOfferRefused(float offer, float idealSalary)
    {
        Tell("OFFER_REJECTED", MoreSalary, offer / idealSalary);
        game.SaveGame();
    }

    public void OnOfferDeclined(LawyerController lawyer, bool isCounterOffer)
    {
        if (MoodOf(lawyer) == eLawyerHappinessState.NEUTRAL) lawyer.LawyerModel.SetState(eLawyerHappinessState.ANGRY);
        else if (MoodOf(lawyer) == eLawyerHappinessState.HAPPY) lawyer.LawyerModel.SetState(eLawyerHappinessState.NEUTRAL);
        Tell(isCounterOffer ? "COUNTEROFFER_REJECTED" : "REFUSE_TO_MAKE_OFFER", MoreSalary);
        game.SaveGame();
    }

    public void OnCounterOffer() => Tell("COUNTEROFFER_MADE", MoreSalary);

    public void OnCounterOfferAccepted(LawyerController lawyer, float offer)
    {
        lawyer.LawyerModel.baseSalary = offer;
        Tell("COUNTEROFFER_ACCEPTED", MoreSalary);
        game.SaveGame();
    }

    public void OnEventFinished() => Tell("FINISHED", MoreSalary);

    private static eLawyerHappinessState MoodOf(LawyerController lawyer) => lawyer.LawyerModel.CurrentState;
    private float Share(float offer, LawyerController lawyer) => offer / hiring.GetLawyerIdealSalary(lawyer);

    private void Tell(string name, string about, float? value = null) =>
        analytics.SendEvent(new DesignEvent(name, null, ["DoctorEvents", about], value));
}
