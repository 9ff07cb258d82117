using Pax.Engine;

namespace Torvane.Pax.Lawyers;

/// <summary>Gifts as the player reads them.</summary>
public static class AttributeTexts
{
    public static string GetTitle(this AttributeModel gift, ITexts texts) =>
        texts.Get($"{gift.StaticModel.localization}_NAME", "ATTRIBUTES");

    public static string GetDescription(this AttributeModel gift, ITexts texts) =>
        string.Format(texts.Get($"{gift.StaticModel.localization}_DESC", "ATTRIBUTES"), gift.Value);

    /// <summary>Its description, whose first sentence says what one gains. The joke comes after it.</summary>
    public static (string Gain, string Joke) GetLesson(this AttributeModel gift, ITexts texts)
    {
        var description = gift.GetDescription(texts);
        var end = description.IndexOf(". ", StringComparison.Ordinal) + 1;
        return end == 0 ? (description, "") : (description[..end], description[(end + 1)..]);
    }

    /// <summary>What it is good for, in a few words: "Fees +25%".</summary>
    public static string GetGain(this AttributeModel gift, ITexts texts) =>
        string.Format(texts.Get($"{gift.StaticModel.localization}_GIFT", "ATTRIBUTES"), gift.Value);
}
