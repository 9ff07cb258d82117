using Pax.Engine;

namespace Torvane.Pax.Lawyers;

/// <summary>Texts that describe a talent to the player.</summary>
public static class AttributeTexts
{
    public static string GetTitle(this AttributeModel gift, ITexts texts) =>
        texts.Get($"{gift.StaticModel.localization}_NAME", "ATTRIBUTES");

    public static string GetDescription(this AttributeModel gift, ITexts texts) =>
        string.Format(texts.Get($"{gift.StaticModel.localization}_DESC", "ATTRIBUTES"), gift.Value);

    /// <summary>Splits the description of a lesson in two: the first sentence says what the lawyer gains, the rest is a joke.</summary>
    public static (string Gain, string Joke) GetLesson(this AttributeModel gift, ITexts texts)
    {
        var description = gift.GetDescription(texts);
        var end = description.IndexOf(". ", StringComparison.Ordinal) + 1;
        return end == 0 ? (description, "") : (description[..end], description[(end + 1)..]);
    }

    /// <summary>What the talent does, in a few words, such as "Fees +25%".</summary>
    public static string GetGain(this AttributeModel gift, ITexts texts) =>
        string.Format(texts.Get($"{gift.StaticModel.localization}_GIFT", "ATTRIBUTES"), gift.Value);
}
