using System.Globalization;
using Pax.Engine;

namespace Torvane.Pax.Lawyers;

/// <summary>Gifts as the player reads them.</summary>
public static class AttributeTexts
{
    public static string GetTitle(this AttributeModel gift, ITexts texts) =>
        texts.Get($"{gift.StaticModel.localization}_NAME", "ATTRIBUTES");

    public static string GetDescription(this AttributeModel gift, ITexts texts) => string.Format(
        CultureInfo.CurrentCulture, texts.Get($"{gift.StaticModel.localization}_DESC", "ATTRIBUTES"), gift.Value);

    /// <summary>What it is good for, in a few words: "Cases pay 25% more".</summary>
    public static string GetGain(this AttributeModel gift, ITexts texts) => string.Format(
        CultureInfo.CurrentCulture, texts.Get($"{gift.StaticModel.localization}_GIFT", "ATTRIBUTES"), gift.Value);
}
