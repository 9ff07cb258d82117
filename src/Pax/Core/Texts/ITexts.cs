namespace Torvane.Core.Game.Utils;

/// <summary>The words of the player's language.</summary>
public interface ITexts
{
    /// <summary>The code of that language, as "EN".</summary>
    string Language { get; }

    string Get(string key, string sheet);
}
