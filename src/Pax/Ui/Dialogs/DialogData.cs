using System.Numerics;
using Pax.Engine;

namespace Torvane.UI;

public enum eTextSpeed { Normal, Slow, Fast }
public enum eAlignment { Left, Right, Center }
public enum eCharacterAlignment { Left, Right, Center }

/// <summary>A line that is said.</summary>
/// <param name="format">What stands in for "{0}", if anything.</param>
public sealed record DialogMessageData(
    string messageKey, string sheet, string colorCode = DialogMessageData.DEFAULT_COLOR_CODE,
    eTextSpeed speed = eTextSpeed.Normal, string format = "")
{
    public const string DEFAULT_COLOR_CODE = "DEFAULT", NARRATOR_COLOR_CODE = "NARRATOR";

    public int LettersPerSecond => speed switch { eTextSpeed.Slow => 20, eTextSpeed.Fast => 45, _ => 30 };

    public string Message(ITexts texts)
    {
        var text = texts.Get(messageKey, sheet);
        return format == "" ? text : string.Format(text, format);
    }
}

/// <summary>Who says it.</summary>
public sealed record DialogTitleData(string titleKey, string titleSheet, eAlignment alignment = eAlignment.Left)
{
    public string colorCode { get; init; } = DialogMessageData.DEFAULT_COLOR_CODE;
}

/// <summary>Somebody in the picture, and how.</summary>
public sealed record DialogCharacterData(string characterId, string expression)
{
    public string colorCode { get; init; } = DialogMessageData.DEFAULT_COLOR_CODE;

    /// <summary>Speaks, or is spoken to; the others step back.</summary>
    public bool focus { get; init; }
    public bool flipped { get; init; }
    public eCharacterAlignment entryPoint { get; init; }
    public eCharacterAlignment alignment { get; init; }
    public Vector2 offset { get; init; }
}

/// <param name="boxType">0 is the box that is tapped through; others leave the game to the player.</param>
public sealed record DialogBoxData(int boxType = 0);
