using Torvane.Core;

namespace Torvane.Pax.Game;

/// <summary>A draw of lawyers.</summary>
public sealed class PaxGachaSpinStaticModel : GachaSpinStaticModel
{
    /// <summary>A video pays for it now and then.</summary>
    public bool freeLaunch;
    public int visualIndex;
    public eRarity rarity;
    public int weight;
    public int expected_value;
}
