using Pax.Engine;
using Torvane.Core.Game.Utils;
using Torvane.Core.Game.Utils.ExtensionMethods;

namespace Torvane.Pax.Economy;

/// <summary>Skills as the player reads them.</summary>
public sealed class UISkillAdapter(World world, ITimeWarpService timeWarp, ICurrencyService currencies)
{
    internal const string Sheet = "SKILLS";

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

    /// <summary>Of the coins that a leap in time would bring now; nothing if there is room for all.</summary>
    public string TellWhatFits(SkillStaticModel skill)
    {
        if (skill.type != eSkillType.TIME_WARP) return "";
        var amount = timeWarp.GetAmountOfMoneyGeneratedByTimeWarp(skill.value);
        return world.Texts.TellWhatFits(currencies.MoneyController.FindRoomFor(amount), amount);
    }
}
