using Pax.Engine;

namespace Torvane.Pax.Lawyers;

/// <summary>Texts that describe a talent to the player.</summary>
public static class AttributeTexts
{
    public static string GetTitle(this AttributeModel talent, ITexts texts) =>
        texts.Get($"{talent.StaticModel.localization}_NAME", "ATTRIBUTES");

    public static string GetDescription(this AttributeModel talent, ITexts texts) =>
        string.Format(texts.Get($"{talent.StaticModel.localization}_DESC", "ATTRIBUTES"), talent.Value);

    /// <summary>Splits the description of a lesson in two: the first sentence says what the lawyer gains, and the text after it is a joke.</summary>
    public static (string Gain, string Joke) GetLesson(this AttributeModel talent, ITexts texts)
    {
        var description = talent.GetDescription(texts);
        var lengthOfFirstSentence = description.IndexOf(". ", StringComparison.Ordinal) + 1;
        var hasOneSentence = lengthOfFirstSentence == 0;
        return hasOneSentence ? (description, "") : (description[..lengthOfFirstSentence], description[(lengthOfFirstSentence + 1)..]);
    }

    /// <summary>What the talent does, in a few words, such as "Fees +25%".</summary>
    public static string GetGain(this AttributeModel talent, ITexts texts) =>
        string.Format(texts.Get($"{talent.StaticModel.localization}_GIFT", "ATTRIBUTES"), talent.Value);
}
