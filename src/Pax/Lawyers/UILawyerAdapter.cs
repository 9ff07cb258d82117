using Pax.Engine;
using Torvane.Core.Game.Utils;
using Torvane.Core.Game.Utils.ExtensionMethods;
using Torvane.Globals;
using Torvane.Pax.GameUi;
using Torvane.UI;
using static Torvane.Globals.MiradorGlobalsConstants;

namespace Torvane.Pax.Lawyers;

/// <summary>Lawyers, and what is offered to them, as the player reads it.</summary>
public sealed class UILawyerAdapter(World world, IGlobalsSystem globals, LawyerHiringSystem hiring)
{
    [NeedsRow("investigations")] private const string EMP_DRAFT_ANALYSIS_ID = "EMP_DRAFT_ANALYSIS";

    [Inject] private readonly IInvestigationKnowledge _research = null!;

    public string GetLawyerImage(LawyerController lawyer) => $"portrait_lawyer_{lawyer.paxModel.visualId:00}";

    /// <summary>The picture behind her, in the colour of her rarity.</summary>
    public string GetLawyerGradientImage(LawyerController lawyer) => $"bg_gradient_{(int)lawyer.LawyerModel.rarity + 1}";

    /// <summary>A game hour lasts a minute.</summary>
    public string GetSalaryText(double salary) => GetHourlyText(salary.ToMoney(world.Texts));

    /// <summary>To the cent, though wages are paid in whole coins: a step may be less than one, and each has to be seen.</summary>
    public string GetOfferText(double offer) => GetHourlyText(offer.ToShortUnitWithUnits(world.Texts));

    /// <summary>What of an offer the practice pays itself; empty where that is all of it.</summary>
    public string GetPaidText(float offer, LawyerController candidate)
    {
        double paid = candidate.GetPaidSalary(offer);
        return paid < Math.Round(offer) ? Format("UI_DRAFT_PAID", paid.ToMoney(world.Texts)) : "";
    }

    private string GetHourlyText(string amount) => Format("UI_SALARY_PER_HOUR", Format("CM_PER_MIN_FORMAT", amount, "COMMON"));

    /// <summary>For places where nothing else tells that the salary is paid by the player, not earned.</summary>
    public string GetWageText(LawyerController lawyer) => Format("UI_SALARY_WAGE", GetSalaryText(lawyer.GetSalary()));

    /// <summary>
    /// On a small card, where five stand side by side: what she was hired for, or what the offer below begins with, in whole coins. That
    /// it is paid each minute stands there.
    /// </summary>
    public string GetShortSalaryText(LawyerController lawyer)
    {
        double salary = lawyer.LawyerModel.hired ? lawyer.LawyerModel.baseSalary : GetFirstOffer(lawyer);
        return Format("UI_SALARY_PER_HOUR", Math.Round(salary).ToMoney(world.Texts));
    }

    public string GetNextDraftTimeText(float timeLeft) =>
        Format("UI_DRAFT_TIME_LEFT", $"<b>{timeLeft.ToShortReadableTime(world.Texts, -1, TIME_UNIT.SECOND, TIME_UNIT.DAY)}</b>");

    /// <summary>The icon of the offices for such cases.</summary>
    public string GetAssignedRoomImage(string procedureType)
    {
        switch (procedureType)
        {
            case "CONSULTATION": return "icon_header_consultation";
            case "RAY": return "icon_header_radiology";
            case "SURGERY": return "icon_header_surgery";
            default:
                world.Log.Error($"Unexpected procedure type: {procedureType}");
                return "";
        }
    }

    /// <summary>With its picture, and its number where there are several of a kind.</summary>
    public string GetAssignedRoomName(LawyerController lawyer)
    {
        if (lawyer.Office is not { model.template: { } room }) return "";
        var name = $"<sprite name={GetAssignedRoomImage(room.procedureType)}> {world.Texts.Get($"{room.localizationKey}_NAME", "ZONES")}";
        return room.visualIndex > 0 ? $"{name} {room.visualIndex}" : name;
    }

    /// <summary>The offer that the player finds there, before he changes it.</summary>
    public float GetFirstOffer(LawyerController candidate) =>
        hiring.GetLawyerIdealSalary(candidate) * globals.GetFloat(HIRE_BASE_OFFER_PERCENTAGE);

    public float GetLawyerSalaryOfferIncrement(LawyerController lawyer) =>
        hiring.GetLawyerIdealSalary(lawyer) * globals.GetFloat(OFFER_INCREMENT_PERCENTAGE);

    public bool CanIncreaseCurrentSalaryOffer(LawyerController lawyer, float offer) =>
        offer + GetLawyerSalaryOfferIncrement(lawyer)
            <= hiring.GetLawyerIdealSalary(lawyer) * globals.GetFloat(MAX_VALID_OFFER_PERCENTAGE);

    /// <summary>A thousandth less is as good: an offer that was lowered in steps isn't exact.</summary>
    public bool CanReduceCurrentSalaryOffer(LawyerController lawyer, float offer) =>
        offer - GetLawyerSalaryOfferIncrement(lawyer)
            >= hiring.GetLawyerIdealSalary(lawyer) * (globals.GetFloat(MIN_VALID_OFFER_PERCENTAGE) - 0.001f);

    /// <summary>In words; whoever has learned to read faces sees the number too.</summary>
    public string GetHireProbabilityText(float offer, LawyerController candidate)
    {
        var chance = hiring.GetHiringChance(offer, candidate);
        var text = world.Texts.Get($"UI_DRAFT_PROBABILITY_{NameChance(chance)}");
        if (_research.IsInvestigationUnlocked(EMP_DRAFT_ANALYSIS_ID, 1))
            text += $" ({(decimal)chance:P0})";
        return Format("UI_DRAFT_PROBABILITY", text);
    }

    public Color GetHireProbabilityColor(float offer, LawyerController candidate) =>
        NameChance(hiring.GetHiringChance(offer, candidate)) switch
        {
            "HIGHEST" or "HIGH" => Theme.Good,
            "MEDIUM" => Theme.Ink,
            _ => Theme.Bad,
        };

    private string NameChance(float chance)
    {
        foreach (var (threshold, label) in globals.GetHireProbabilityDictionary())
            if (threshold <= chance) return label;
        return "NONE";
    }

    private string Format(string key, string value, string sheet = Texts.DefaultSheet) => string.Format(world.Texts.Get(key, sheet), value);
}
