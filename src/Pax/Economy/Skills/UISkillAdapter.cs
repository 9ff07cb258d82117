using Pax.Engine;
using Torvane.Core.Game.Utils;
using Torvane.Core.Game.Utils.ExtensionMethods;
using Torvane.UI;

namespace Torvane.Pax.Economy;

/// <summary>Texts about skills for the player: names, descriptions and warnings.</summary>
public sealed class UISkillAdapter(World world, ITimeWarpService timeWarp, ICurrencyService currencies, IZonesSystem zones)
{
    internal const string Sheet = "SKILLS";

    [Inject] private readonly ShelterService _shelter = null!;

    public string GetSkillName(SkillStaticModel skill) =>
        world.Texts.Get($"SK_{skill.localizationKey}_NAME", Sheet).Replace("{0}", skill.tier);

    /// <summary>Description of a skill with its numbers. For a leap in time, these are the coins that it would bring now.</summary>
    public string GetSkillDescription(SkillStaticModel skill) => Fill(
        world.Texts.Get(DescriptionOf(skill), Sheet), skill, world.Texts, timeWarp.GetAmountOfMoneyGeneratedByTimeWarp);

    internal static string DescriptionOf(SkillStaticModel skill) => $"SK_{skill.localizationKey}_DESC";

    /// <summary>Replaces the placeholders in a skill's description, such as {duration}, by the skill's numbers.</summary>
    /// <param name="payOfLeap">Coins that a leap in time of so many seconds would bring.</param>
    internal static string Fill(string description, SkillStaticModel skill, Texts texts, Func<int, double> payOfLeap)
    {
        var duration = (int)MathF.Round(skill.duration);
        var text = description
            .Replace("{uses}", $"{skill.value}")
            .Replace("{duration}", duration.ToShortReadableTime(texts, maxTimeUnits: -1, TIME_UNIT.SECOND, TIME_UNIT.DAY))
            .Replace("{bonus}", skill.bonus.ToDotSeparated("N0"))
            .Replace("{bonus%}", (skill.bonus * 100 - 100).ToDotSeparated("N0"));
        return skill.type == eSkillType.TIME_WARP ? text.Replace("{time}", payOfLeap(skill.value).ToMoney(texts)) : text;
    }

    /// <summary>
    /// Warning that a use would have no effect now, or that its coins don't fit into the piggy bank; empty if all is well. IsWasted is true if
    /// the player would gain nothing, or less than a tenth of the coins.
    /// </summary>
    public (string Warning, bool IsWasted) GetWarning(SkillStaticModel skill)
    {
        if (FindReasonForNoEffect(skill) is { } reason) return ($"\n{Theme.Bad.Tag}{world.Texts.Get(reason)}</color>", true);
        var coins = skill.type switch
        {
            eSkillType.TIME_WARP => timeWarp.GetAmountOfMoneyGeneratedByTimeWarp(skill.value),
            eSkillType.GOLDEN_POOP => timeWarp.GetAmountOfMoneyGeneratedByTimeWarp((int)skill.duration), // It doubles the profits of this time.
            _ => 0,
        };
        var coinsThatFit = currencies.MoneyController.GetAmountThatFits(coins);
        var isWasted = coinsThatFit < coins / 10;

        // For a leap in time every loss is told, for doubled profits only the loss of nearly everything.
        var isLossTold = isWasted || skill.type == eSkillType.TIME_WARP;
        return (isLossTold ? world.Texts.TellWhatFits(coinsThatFit, coins) : "", isWasted);
    }

    /// <summary>Key of the text that says why the skill would have no effect now; null if it would have one.</summary>
    private string? FindReasonForNoEffect(SkillStaticModel skill) => skill.type switch
    {
        eSkillType.GOLDEN_POOP or eSkillType.INSTANT_WORK or eSkillType.TIME_WARP when !HasLawyerAtDesk() => "UI_NO_LAWYER",
        eSkillType.POWER_COOKIE or eSkillType.TOKEN_BOOSTER when _shelter.ShelterPets.Count == 0 => "UI_SKILL_NO_GUESTS",
        eSkillType.POWER_COOKIE when _shelter.ShelterPets.All(static guest => guest.IsAtMaxLevel) => "UI_SKILL_HAPPY_GUESTS",
        eSkillType.LIGHTING_SQUAD when !IsAnythingToCarry() => "UI_SKILL_NOTHING_TO_CARRY",
        _ => null,
    };

    private bool HasLawyerAtDesk() =>
        zones.All<OfficeRoomController>().Exists(static office => office is { IsBuilt: true, IsLawyerAvailable: true });

    /// <summary>
    /// Whether there is a courier's counter, and work for couriers: a lawyer at a desk, who needs documents, or a room whose stock isn't full.
    /// </summary>
    private bool IsAnythingToCarry() =>
        zones.All<DeliveryBoothController>().Exists(static counter => counter is { IsBuilt: true, IsTemporary: false })
        && (HasLawyerAtDesk() || zones.All<StockedRoomController>().Exists(static room => room is { IsBuilt: true, Storage.IsFull: false }));

    /// <summary>Text about where the player can get more uses. It mentions furniture only as long as some can be bought.</summary>
    public string GetSourcesText() => world.Texts.Get(
        zones.All<BaseRoomController>().Exists(static room => !room.IsComplete && room.Improvements.GetProgressPrizes().Length > 0)
            ? "UI_SKILL_USE_INFO_DESC" : "UI_SKILL_USE_INFO_COMPLETE");
}
