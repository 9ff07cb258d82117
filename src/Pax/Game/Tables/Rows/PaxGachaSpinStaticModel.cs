using Torvane.Core;

namespace Torvane.Pax.Game;

/// <summary>A prize draw whose prizes are lawyers.</summary>
public sealed class PaxGachaSpinStaticModel : GachaSpinStaticModel
{
    /// <summary>Whether the player can launch this draw for a video now and then, rather than pay for it.</summary>
    public bool freeLaunch;
    public int visualIndex;
    public eRarity rarity;
    public int weight;
    public int expected_value;
}
