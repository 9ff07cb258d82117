using Pax.Engine;

namespace Torvane.Core;

public static class LinesInTurn
{
    /// <summary>
    /// A joke that comes often has others beside it, under the same key and a number from 2 on: each has its turn, also over restarts.
    /// </summary>
    public static string GetInTurn(this World world, string key, string sheet = Texts.DefaultSheet)
    {
        var turn = world.Preferences.GetInt($"TURN_{key}");
        if (!world.Texts.Has(KeyOf(turn), sheet)) turn = 0;
        world.Preferences.Set($"TURN_{key}", turn + 1);
        return world.Texts.Get(KeyOf(turn), sheet);

        string KeyOf(int place) => place == 0 ? key : $"{key}_{place + 1}";
    }
}
