using System.Globalization;
using Pax.Engine;
using Torvane.Pax.GameUi;

namespace Torvane.Pax.Lawyers;

/// <summary>Gifts as the player reads them.</summary>
public static class AttributeTexts
{
    private static readonly string[] s_multipliers =
        ["PROFITS_", "QUEUE_TIMEOUT_", "WORK_SPEED_", "MARKETING_", "SHELTER_SPEED_", "DELIVERY_SPEED", "TIP"];

    public static string GetTitle(this AttributeModel gift, ITexts texts) =>
        texts.Get($"{gift.StaticModel.localization}_NAME", "ATTRIBUTES");

    public static string GetDescription(this AttributeModel gift, ITexts texts) => string.Format(
        CultureInfo.CurrentCulture, texts.Get($"{gift.StaticModel.localization}_DESC", "ATTRIBUTES"), gift.Value);

    /// <summary>"x1.25", "-2" or "+10%".</summary>
    public static string GetValueText(this AttributeModel gift)
    {
        var stat = gift.StaticModel.statToImprove;
        if (s_multipliers.Any(stat.StartsWith)) return (1 + gift.Value).ToDotSeparatedOptionalDecimalsWithPrefix("x", 2);
        if (stat.StartsWith("LESS_")) return gift.Value.FormatAsIntWithPrefix("-");
        var sign = stat is "BUILD_TIME_REDUCTION" or "COSTS_REDUCTION" ? "-" : "+";
        return gift.Value.ToPercentageOptionalDecimalsWithPrefix(sign, 2);
    }
}
