namespace Torvane.Pax.Pets;

public enum eShelterPetState { UNKNOWN, IN_SHELTER, BEING_PROCESSED, SICK, HEALING }

/// <summary>A guest of the garden.</summary>
public sealed class ShelterPetModel(int id, PaxPeopleStaticModel template) : PaxPeopleModel(id, template)
{
    private readonly List<PetTagModel> _tags = [];

    public GeneralPetStaticModel PetStaticModel { get; internal set; } = new();
    public string Name { get; internal set; } = "";

    /// <summary>How happy: each level shows one more thing that the guest loves.</summary>
    public int Level { get; internal set; }
    public eShelterPetState State { get; internal set; }

    /// <summary>The basket that is this guest's own.</summary>
    public string HomeZoneId { get; internal set; } = "";
    public ShelterPetRequirementsModel RequirementsModel { get; } = new();

    /// <summary>The place in an area that the player has picked.</summary>
    public ISlotView? PreferedProcessSlotView { get; set; }

    public IReadOnlyList<PetTagModel> Tags => _tags;
    public int MaxLevel => _tags.Count;
    public bool IsAtMaxLevel => Level >= MaxLevel;

    /// <summary>In trouble, or defended just now.</summary>
    public bool IsSick => State is eShelterPetState.SICK or eShelterPetState.HEALING;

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

/// <summary>The guests, as they are saved.</summary>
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
