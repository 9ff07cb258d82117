namespace Torvane.Core.Game.Utils;

/// <summary>The words of the player's language.</summary>
public interface ITexts
{
    string Get(string key, string sheet);
}
