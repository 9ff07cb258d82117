using Pax.Engine;
using Torvane.Core.Game.Utils;
using Torvane.Core.Game.Utils.ExtensionMethods;
using Torvane.UI;

namespace Torvane.Pax.Economy;

/// <summary>Skills as the player reads them.</summary>
public sealed class UISkillAdapter(World world, ITimeWarpService timeWarp, ICurrencyService currencies, IZonesSystem zones)
{
    internal const string Sheet = "SKILLS";

    [Inject] private readonly ShelterService _shelter = null!;

    public string GetSkillName(SkillStaticModel skill) =>
        world.Texts.Get($"SK_{skill.localizationKey}_NAME", Sheet).Replace("{0}", skill.tier);

    /// <summary>A leap in time promises what it would pay now.</summary>
    public string GetSkillDescription(SkillStaticModel skill) => Fill(
        world.Texts.Get(DescriptionOf(skill), Sheet), skill, world.Texts, timeWarp.GetAmountOfMoneyGeneratedByTimeWarp);

    internal static string DescriptionOf(SkillStaticModel skill) => $"SK_{skill.localizationKey}_DESC";

    internal static string Fill(string description, SkillStaticModel skill, Texts texts, Func<int, double> payOfLeap)
    {
        var duration = (int)MathF.Round(skill.duration);
        var text = description
            .Replace("{uses}", $"{skill.value}")
            .Replace("{duration}", duration.ToShortReadableTime(texts, -1, TIME_UNIT.SECOND, TIME_UNIT.DAY))
            .Replace("{bonus}", skill.bonus.ToDotSeparated("N0"))
            .Replace("{bonus%}", (skill.bonus * 100 - 100).ToDotSeparated("N0"));
        return skill.type == eSkillType.TIME_WARP ? text.Replace("{time}", payOfLeap(skill.value).ToMoney(texts)) : text;
    }

    /// <summary>What the player reads before he uses it, if not all its coins fit, or if it would be spent for nothing.</summary>
    public (string Warning, bool IsWasted) Foresee(SkillStaticModel skill)
    {
        if (FindWhyNot(skill) is { } why) return ($"\n{Theme.Bad.Tag}{world.Texts.Get(why)}</color>", true);
        var coins = skill.type switch
        {
            eSkillType.TIME_WARP => timeWarp.GetAmountOfMoneyGeneratedByTimeWarp(skill.value),
            eSkillType.GOLDEN_POOP => timeWarp.GetAmountOfMoneyGeneratedByTimeWarp((int)skill.duration), // about as much again
            _ => 0,
        };
        var fits = currencies.MoneyController.FindRoomFor(coins);
        var isWasted = fits < coins / 10; // Wages make room for a trifle each minute.
        return (isWasted || skill.type == eSkillType.TIME_WARP ? world.Texts.TellWhatFits(fits, coins) : "", isWasted);
    }

    /// <summary>The key of the text that says whom it can't help just now; null if it does.</summary>
    private string? FindWhyNot(SkillStaticModel skill) => skill.type switch
    {
        eSkillType.GOLDEN_POOP or eSkillType.INSTANT_WORK or eSkillType.TIME_WARP when !HasLawyerAtDesk() => "UI_NO_LAWYER",
        eSkillType.POWER_COOKIE or eSkillType.TOKEN_BOOSTER when _shelter.ShelterPets.Count == 0 => "UI_SKILL_NO_GUESTS",
        eSkillType.POWER_COOKIE when _shelter.ShelterPets.All(static guest => guest.IsAtMaxLevel) => "UI_SKILL_HAPPY_GUESTS",
        eSkillType.LIGHTING_SQUAD when !IsAnythingToCarry() => "UI_SKILL_NOTHING_TO_CARRY",
        _ => null,
    };

    private bool HasLawyerAtDesk() =>
        zones.All<OfficeRoomController>().Exists(static office => office is { IsBuilt: true, IsLawyerAvailable: true });

    /// <summary>Whoever works needs papers for one case after the other, though not at each moment.</summary>
    private bool IsAnythingToCarry() =>
        zones.All<DeliveryBoothController>().Exists(static counter => counter is { IsBuilt: true, IsTemporary: false })
        && (HasLawyerAtDesk() || zones.All<StockedRoomController>().Exists(static room => room is { IsBuilt: true, Storage.IsFull: false }));

    /// <summary>Furniture brings some, until all of it is there.</summary>
    public string TellSources() => world.Texts.Get(
        zones.All<BaseRoomController>().Exists(static room => !room.IsComplete && room.Improvements.GetProgressPrizes().Length > 0)
            ? "UI_SKILL_USE_INFO_DESC" : "UI_SKILL_USE_INFO_COMPLETE");
}
