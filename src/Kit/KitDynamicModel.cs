using Newtonsoft.Json;
using Pax.Engine;
using torvane.json;
using Torvane.Core;
using Torvane.Frameworks.Clans.Model;
using Torvane.Frameworks.CombatLog;

namespace Torvane.Kit;

/// <summary>The player's data, with clans and fights.</summary>
public sealed class KitDynamicModel : GameDynamicModel<SaleDynamicModel>, IClansContainer, ICombatLogContainer
{
    private readonly IJsonSystem _json;
    private readonly OrderedDictionary<string, ClanDynamicModel> _clans = [];

    public KitDynamicModel(World world, IJsonSystem json) : base(world, json) => _json = json;

    [JsonProperty(ObjectCreationHandling = ObjectCreationHandling.Replace)]
    private OrderedDictionary<string, ClanDynamicModel> clans { set => _json.PopulateDictionary(_clans, value); }

    /// <summary>Each answer holds them all.</summary>
    [JsonProperty(ObjectCreationHandling = ObjectCreationHandling.Replace)]
    public IReadOnlyDictionary<string, CombatLogEntryDynamicModel> combatLog { get; private set; } =
        new Dictionary<string, CombatLogEntryDynamicModel>();

    [JsonIgnore] public IReadOnlyCollection<string> Clans => _clans.Keys;
    public ClanDynamicModel? GetClan(string id) => _clans.GetValueOrDefault(id);
}
