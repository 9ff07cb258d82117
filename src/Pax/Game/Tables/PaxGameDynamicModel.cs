using Pax.Engine;
using torvane.json;
using Torvane.Core;

namespace Torvane.Pax.Game;

/// <summary>What the server keeps of the player, with the game's own records.</summary>
public sealed class PaxGameDynamicModel(World world, IJsonSystem json) : GameDynamicModel<PaxSaleDynamicModel>(world, json)
{
    /// <summary>Places of the prizes that were claimed, by special case.</summary>
    public readonly Dictionary<string, List<int>> specialCasePrizesClaimed = [];
    public readonly Dictionary<string, SkillDynamicModel> skills = [];

    public PaxSaleDynamicModel? GetPaxSale(string saleId) => GetSale(saleId) as PaxSaleDynamicModel;

    public bool IsSpecialCasePrizeClaimed(string specialCaseId, int prizePosition) =>
        specialCasePrizesClaimed.TryGetValue(specialCaseId, out var claimed) && claimed.Contains(prizePosition);
}
