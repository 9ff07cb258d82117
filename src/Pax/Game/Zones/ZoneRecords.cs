using Newtonsoft.Json;

namespace Torvane.Pax.Game;

/// <summary>The record of a zone in the save.</summary>
public class PaxZonePersistentModel : ZoneSaveModel
{
    public ZoneStoragePersistentModel storage = new();
}

public sealed class ZoneStoragePersistentModel
{
    public Dictionary<string, int> storedElements = [];
}

/// <summary>The record of a room with furniture in the save.</summary>
public class OfficeRoomPersistentModel : PaxZonePersistentModel
{
    public ImprovementTierPersistentModel improvements = new();
}

public sealed class DeliveryBoothPersistentModel : OfficeRoomPersistentModel
{
    /// <summary>The papers that the courier fetches, as the number of an <see cref="eDocumentsToRetrieve"/>.</summary>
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

    /// <summary>Number of parts bought of the next level. Only in older saves, since levels are no longer sold in parts.</summary>
    [JsonProperty(DefaultValueHandling = DefaultValueHandling.Ignore)] public int parts;
}
