namespace Torvane.Pax.Pets;

public enum eShelterPetState
{
    UNKNOWN,

    /// <summary>The pet is at home and free.</summary>
    IN_SHELTER,

    /// <summary>The pet was sent to an area, where it waits for care or gets it.</summary>
    BEING_PROCESSED,

    /// <summary>The pet has a legal problem, which players read as "in trouble", and waits to be sent to a lawyer.</summary>
    SICK,

    /// <summary>A carer takes the pet to a lawyer. Begins when the carer is sent, while the pet is still in its basket.</summary>
    HEALING,
}

/// <summary>State of one pet that lives in the shelter.</summary>
public sealed class ShelterPetModel(int id, PaxPeopleStaticModel template) : PaxPeopleModel(id, template)
{
    private readonly List<PetTagModel> _tags = [];

    public GeneralPetStaticModel PetStaticModel { get; internal set; } = new();
    public string Name { get; internal set; } = "";

    /// <summary>Happiness level, from 0 to <see cref="MaxLevel"/>. Each new level activates the pet's next tag, if it has one left.</summary>
    public int Level { get; internal set; }
    public eShelterPetState State { get; internal set; }

    /// <summary>Id of the zone of the pet's own basket.</summary>
    public string HomeZoneId { get; internal set; } = "";
    public ShelterPetRequirementsModel RequirementsModel { get; } = new();

    /// <summary>The place that the player has picked for this pet in an area. Null for any free one.</summary>
    public ISlotView? PreferedProcessSlotView { get; set; }

    public IReadOnlyList<PetTagModel> Tags => _tags;
    public int MaxLevel => _tags.Count;
    public bool IsAtMaxLevel => Level >= MaxLevel;

    /// <summary>Whether the pet has a legal problem, also while a carer takes it to a lawyer.</summary>
    public bool IsSick => NeedsLawyer || IsTakenToLawyer;
    public bool NeedsLawyer => State == eShelterPetState.SICK;
    public bool IsTakenToLawyer => State == eShelterPetState.HEALING;

    public string TemplateId => PetStaticModel.id;
    public ePetType Type => PetStaticModel.type;
    public ePetBreed Breed => PetStaticModel.breed;
    public ePetSize Size => PetStaticModel.Size;
    public float JobDurationMultiplier => PetStaticModel.durationMultiplier is 0 ? 1 : PetStaticModel.durationMultiplier;

    internal void SetTags(IEnumerable<PetTagModel> tags)
    {
        _tags.Clear();
        _tags.AddRange(tags);
    }
}

/// <summary>Record of all shelter pets in the save.</summary>
public sealed class ShelterSaveModel { public List<ShelterPetSaveModel> petModels = []; }

public sealed class ShelterPetSaveModel
{
    public string petId = "";
    public string petName = "";
    public string homeZoneId = "";
    public int level;
    public eShelterPetState shelterPetState;
    public List<PetTagSaveModel> tags = [];
    public ShelterPetRequirementsSaveModel requirements = new();
    public ShelterPetProcessSaveModel process = new();
}

public sealed class ShelterPetRequirementsSaveModel
{
    public string requirementsStaticModelId = "";
    public Dictionary<eShelterPetRequirements, int> pendingRequirements = [];
    public bool isIncubating;
    public float incubationTime;
}

public sealed class ShelterPetProcessSaveModel
{
    public eShelterPetProcessState state;
    public TimedJobSaveModel timedJob = new();
    public string zoneId = "";
    public int startProcessTimestamp = ShelterPetProcessSubController.NeverStarted;
}
