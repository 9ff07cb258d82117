using Newtonsoft.Json;

namespace Torvane.Pax.Game;

/// <summary>A zone, as it is saved.</summary>
public class PaxZonePersistentModel : ZoneSaveModel
{
    public ZoneStoragePersistentModel storage = new();
}

public sealed class ZoneStoragePersistentModel
{
    public Dictionary<string, int> storedElements = [];
}

/// <summary>Any room that can be improved.</summary>
public class OfficeRoomPersistentModel : PaxZonePersistentModel
{
    public ImprovementTierPersistentModel improvements = new();
}

public sealed class DeliveryBoothPersistentModel : OfficeRoomPersistentModel
{
    /// <summary>Which papers the courier fetches; 0 means all.</summary>
    public int documentsToRetrieve;
}

public sealed class ImprovementTierPersistentModel
{
    public string? staticId;
    public Dictionary<string, ImprovementPersistentModel> improvements = [];
    public int lastGivenPrize = -1;
}

public sealed class ImprovementPersistentModel
{
    public string staticId = "";
    public int level;

    /// <summary>Only in older saves: bought of the next level, where that was sold in parts.</summary>
    [JsonProperty(DefaultValueHandling = DefaultValueHandling.Ignore)] public int parts;
}
