using Pax.Engine;

namespace Torvane.Core;

public static class LinesInTurn
{
    /// <summary>
    /// Returns one of several variants of a text that the player often reads: with each call the following one, and after the last the first again.
    /// The variants have the keys KEY, KEY_2, KEY_3 and so on. The order continues after a restart.
    /// </summary>
    public static string GetInTurn(this World world, string key, string sheet = Texts.DefaultSheet)
    {
        var index = world.Preferences.GetInt($"TURN_{key}");
        var isAfterLast = !world.Texts.Has(KeyOf(index), sheet);
        if (isAfterLast) index = 0;
        world.Preferences.Set($"TURN_{key}", index + 1);
        return world.Texts.Get(KeyOf(index), sheet);

        string KeyOf(int variant) => variant == 0 ? key : $"{key}_{variant + 1}";
    }
}
