using Newtonsoft.Json;

namespace Torvane.Pax.Game;

public enum ePetType { ANY, CAT, DOG }

public enum ePetBreed
{
    ANY, CHIHUAHUA, YORKSHIRE, POMERANIAN, PUG, BEAGLE, GERMAN_SHEPHERD, HUSKY, GOLDEN_RETRIEVER, DALMATIAN, GREYHOUND, SCHNAUZER,
    DOBERMAN, SIAMESE, PERSIAN, BENGAL, ABYSSINIAN, SPHYNX, DEVON_REX, AMERICAN_SHORTHAIR, SCOTTISH_FOLD, NORWEGIAN_FOREST,
    EGYPTIAN_MAU,
}

public enum ePetSize { ANY, SMALL, BIG }

/// <summary>One coat of one breed.</summary>
public sealed class GeneralPetStaticModel
{
    public string id = "";
    public ePetType type;
    public ePetBreed breed;
    [JsonProperty("size")] public string _size = "";
    [JsonIgnore] public ePetSize Size => Enum.TryParse<ePetSize>(_size, out var size) ? size : ePetSize.ANY;
    [JsonProperty("skin_id")] public string skinId = "";
    [JsonProperty("base")] public bool isBaseSkin;
    [JsonProperty("reputation_required")] public int visualReputationLevelRequired;
    [JsonProperty("unlocked")] public bool unlockedFromBeginning;
    [JsonProperty("duration_multiplier")] public float durationMultiplier;
    [JsonProperty("points_multiplier")] public float pointsMultiplier;
    [JsonProperty("rescue_cost_multiplier")] public float rescueCostMultiplier;
    [JsonProperty("portrait_icon")] public string portraitIcon = "";
    [JsonProperty("rescue_required_investigation_id")] public string requiredInvestigationID = "";
    [JsonProperty("rescue_required_investigation_level")] public int requiredInvestigationLevel;
    [JsonProperty("rescue_required_zone_id")] public string requiredZoneID = "";
    [JsonProperty("rescue_required_zone_level")] public int requiredZoneLevel;

    /// <summary>By number of tags, from 1.</summary>
    [JsonProperty("rescue_cost")] public double[] rescueCost = [];
}
