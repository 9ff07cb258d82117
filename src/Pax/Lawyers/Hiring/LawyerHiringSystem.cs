using Pax.Engine;
using static Torvane.Globals.MiradorGlobalsConstants;

namespace Torvane.Pax.Lawyers;

public enum eOfferState { ACCEPTED, REFUSED, COUNTEROFFER }

/// <summary>Calculates what wage a lawyer is worth, and decides at random whether she accepts an offer.</summary>
public sealed class LawyerHiringSystem(LawyersSystem lawyers, ReputationSystem reputation, IGlobalsSystem globals, World world)
{
    [Inject] private readonly IGameplayEventsListener _events = null!;

    public bool CanHire() => lawyers.CanHireMoreLawyers;

    /// <summary>
    /// The wage that a lawyer surely accepts. It depends on the rarity of her talents and on the practice's reputation. For a hired lawyer it is
    /// never less than her present wage.
    /// </summary>
    public float GetLawyerIdealSalary(LawyerController lawyer)
    {
        var model = lawyer.LawyerModel;
        var worth = reputation.GetBaseSalary(reputation.GetReputationLevel());
        var ideal = 0f;
        foreach (var gift in model.NormalAttributes)
            ideal += worth * globals.GetFloat(gift.StaticModel.rarity + RARITY_SALARY_MULTIPLIER_SUFFIX);
        if (model.NormalAttributeCount == 0) ideal = globals.GetInt(DOCTOR_MIN_SALARY);
        if (!model.hired) return ideal;
        ideal = Math.Max(ideal, model.baseSalary);
        return model.greedy ? ideal * globals.GetFloat(DOCTOR_GREEDINESS_MULTIPLIER) : ideal;
    }

    /// <summary>The wage that a new candidate asks for: her ideal salary times a random factor from the settings.</summary>
    public float GetInitialOfferForCandidate(LawyerController candidate) => MathF.Ceiling(GetLawyerIdealSalary(candidate)
        * world.Random.Float(globals.GetFloat(MIN_INITIAL_OFFER_PERCENTAGE), globals.GetFloat(MAX_INITIAL_OFFER_PERCENTAGE)));

    /// <summary>The wage of a lawyer who came as a prize: a random amount between her ideal salary and a fixed share of it.</summary>
    public float GetGachaLawyerSalary(LawyerController lawyer)
    {
        var other = globals.GetFloat(DOCTOR_GACHA_SALARY_VARIABILITY);
        return GetLawyerIdealSalary(lawyer) * world.Random.Float(Math.Min(other, 1), Math.Max(other, 1));
    }

    /// <summary>
    /// The chance from 0 to 1 that she accepts this wage. A lawyer who works here already never accepts less than her present wage.
    /// </summary>
    public float GetHiringChance(float offer, LawyerController lawyer)
    {
        var ideal = GetLawyerIdealSalary(lawyer);
        if (lawyers.Find(lawyer.model.id) is null) return ideal > 0 ? Math.Clamp(offer / ideal, 0, 1) : 1;
        var salary = lawyer.LawyerModel.baseSalary;
        if (offer < salary) return 0;
        if (offer >= ideal) return 1;
        var same = globals.GetFloat(CHANCE_RENEW_SAME_SALARY);
        return same + (offer - salary) / (ideal - salary) * (1 - same);
    }

    public bool MakeOffer(float offer, LawyerController candidate) => world.Random.Succeeds(GetHiringChance(offer, candidate));

    /// <summary>
    /// Offers a new wage to a lawyer who has asked for a raise. She may answer with a counter-offer if the offer was almost enough.
    /// </summary>
    public eOfferState MakeRenewOffer(float offer, LawyerController lawyer)
    {
        if (MakeOffer(offer, lawyer)) return eOfferState.ACCEPTED;
        var isClose = offer >= OnTheWayToIdeal(COUNTEROFFER_MIN_RANGE, lawyer)
            && offer <= OnTheWayToIdeal(COUNTEROFFER_MAX_RANGE, lawyer);
        return isClose && world.Random.Succeeds(globals.GetFloat(CHANCE_COUNTEROFFER))
            ? eOfferState.COUNTEROFFER : eOfferState.REFUSED;
    }

    public float GetCounterOffer(LawyerController lawyer) => OnTheWayToIdeal(COUNTEROFFER_VALUE, lawyer);

    private float OnTheWayToIdeal(string share, LawyerController lawyer) => float.Lerp(
        lawyer.LawyerModel.baseSalary, GetLawyerIdealSalary(lawyer), Math.Clamp(globals.GetFloat(share), 0, 1));

    public void Hire(LawyerController candidate, float offer)
    {
        var model = candidate.LawyerModel;
        model.baseSalary = offer;
        model.hired = true;
        _events.OnEmployeeHired("VETERINARY");
        lawyers.AddLawyer(candidate, ignoreCapacityLimit: false);
    }
}
