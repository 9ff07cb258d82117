using Pax.Engine;
using Torvane.Core.Game.Utils;
using Torvane.UI;

namespace Torvane.Pax.Lawyers;

public static class RarityColors
{
    private static readonly Rarity s_training = new(Color.Hex("#2FA39A"), Color.Hex("#D3F1EC"));

    public static Rarity Look(this eRarity rarity) => rarity switch
    {
        eRarity.RARE => Rarity.Rare,
        eRarity.EPIC => Rarity.Epic,
        eRarity.TOKENS => Rarity.Legend,
        eRarity.TRAINING => s_training,
        _ => Rarity.Common,
    };

    public static string TextKey(this eRarity rarity) => $"UI_LAWYER_RARITY_{rarity}";
}
