using System.Numerics;
using Pax.Engine;

namespace Torvane.UI;

public enum eTextSpeed { Normal, Slow, Fast }
public enum eAlignment { Left, Right, Center }
public enum eCharacterAlignment { Left, Right, Center }

/// <summary>A line of a dialog: the key and sheet of its text, and how it is shown.</summary>
/// <param name="format">Replaces "{0}" in the text. Empty if the text contains no "{0}".</param>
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

/// <summary>The name of a speaker, which stands on the edge of the speech box, and the side where he stands.</summary>
public sealed record DialogTitleData(string titleKey, string titleSheet, eAlignment alignment = eAlignment.Left)
{
    public string colorCode { get; init; } = DialogMessageData.DEFAULT_COLOR_CODE;
}

/// <summary>A speaker of a dialog: where he stands, and with which expression.</summary>
public sealed record DialogCharacterData(string characterId, string expression)
{
    public string colorCode { get; init; } = DialogMessageData.DEFAULT_COLOR_CODE;

    /// <summary>Whether the speaker is highlighted. The others are smaller and darker.</summary>
    public bool focus { get; init; }

    /// <summary>Whether the speaker's picture is mirrored, so that he looks in the opposite direction.</summary>
    public bool flipped { get; init; }
    public eCharacterAlignment entryPoint { get; init; }
    public eCharacterAlignment alignment { get; init; }
    public Vector2 offset { get; init; }
}

/// <summary>Chooses one of the speech boxes.</summary>
/// <param name="boxType">0 is a box that the player has to tap before he can go on. With others, he can use the game meanwhile.</param>
public sealed record DialogBoxData(int boxType = 0);
