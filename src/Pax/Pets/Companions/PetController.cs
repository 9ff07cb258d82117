using Pax.Engine;

namespace Torvane.Pax.Pets;

public enum ePetSize { ANY, SMALL, BIG }

public sealed class PetModel(int id, PaxPeopleStaticModel template) : PaxPeopleModel(id, template)
{
    public GeneralPetStaticModel PetStaticModel { get; internal set; } = new();
    public TreatmentModel? Treatment { get; set; }
    public string Name { get; internal set; } = "";
    public bool Healed { get; internal set; }

    public string TemplateId => PetStaticModel.id;
    public ePetType Type => PetStaticModel.type;
    public ePetBreed Breed => PetStaticModel.breed;
    public ePetSize Size => Enum.TryParse<ePetSize>(PetStaticModel._size, out var size) ? size : ePetSize.ANY;
}

/// <summary>A client's animal, as it is saved with him.</summary>
public sealed class PetPersistentModel : PaxPeoplePersistentModel
{
    public string petId = "";
    public string treatmentId = "";
    public Dictionary<string, int> requiredMaterials = [];
    public bool healed;
}

/// <summary>
/// An animal belongs to somebody, and goes with whoever it is told to. In trouble the small ones are carried; afterwards all walk on
/// their own feet.
/// </summary>
public sealed class PetController : PaxPeopleController
{
    public const string PetIsMoving = "petIsMoving";

    [Inject] private readonly PaxGameStaticModel _data = null!;
    [Inject] private readonly PaxStatisticsService _statistics = null!;
    [Inject] private readonly TreatmentsService _treatments = null!;

    public PetModel PetModel => (PetModel)model;
    public PetTreatmentSubController Treatment { get; private set; } = null!;
    public PaxPeopleController? Owner { get; private set; }
    public PaxPeopleController? Target { get; private set; }

    public bool HasToBeCarried => !PetModel.Healed && (PetModel.Type == ePetType.CAT || PetModel.Size == ePetSize.SMALL);

    /// <summary>Beside whoever it goes with, or in their arms.</summary>
    public SceneObject? Anchor => HasToBeCarried ? Target?.View?.VisualData?.PetHandsTransform : Target?.View?.VisualData?.PetSlotTransform;

    public void AssignOwner(PaxPeopleController owner) => Owner = Target = owner;
    public void SetTarget(PaxPeopleController? target) => Target = target;
    public void SetIsMoving(bool isMoving) => View?.Animator?.Set(PetIsMoving, isMoving);

    public void TeleportToTarget(bool playSameAnimation)
    {
        if (Anchor is not { } anchor) return;
        Navigation?.Teleport(anchor.Position, anchor.Rotation);
        if (playSameAnimation && Target?.Slot.CurrentAnimation is { } animation) Animation?.PlayAnimation(animation);
    }

    protected override string GetVisualSuffix() => PetModel.TemplateId.ToLowerInvariant();

    protected override void InitializeInternal()
    {
        base.InitializeInternal();
        Treatment = new PetTreatmentSubController(this, _statistics);
    }

    protected override PaxPeoplePersistentModel GeneratePersistentDataInternal() => new PetPersistentModel
    {
        petId = PetModel.TemplateId, treatmentId = PetModel.Treatment?.StaticModel.id ?? "",
        requiredMaterials = new(PetModel.Treatment?.RequiredMaterials ?? []), healed = PetModel.Healed,
    };

    /// <summary>A case that the tables no longer know is drawn anew.</summary>
    protected override void LoadPersistentDataInternal(PaxPeoplePersistentModel record)
    {
        if (record is not PetPersistentModel { treatmentId: not "" } saved) return;
        if (_data.GetTreatmentModel(saved.treatmentId) is { } row)
        {
            PetModel.Treatment = new TreatmentModel(row, saved.requiredMaterials);
            return;
        }
        World.Log.Error($"The saved case {saved.treatmentId} is no longer there");
        PetModel.Treatment = _treatments.GenerateTreatment();
    }
}

/// <summary>How an animal's case stands. It hangs its head until that is won.</summary>
public sealed class PetTreatmentSubController(PetController pet, PaxStatisticsService statistics)
{
    public bool IsHealthy
    {
        get => pet.PetModel.Healed;
        set
        {
            pet.PetModel.Healed = value;
            pet.View?.Animator?.Clips = value ? PetClips.Well : PetClips.InTrouble;
        }
    }

    public void StartTreatment() { }

    public void FinishTreatment()
    {
        IsHealthy = true;
        if (pet.PetModel.Treatment is { } treatment)
            statistics.OnPetHealed(treatment.StaticModel.id, pet.PetModel.Type.ToString(), pet.PetModel.Breed.ToString());
    }
}

/// <summary>What animals can play: whatever a place asks of people, in their own way.</summary>
public static class PetClips
{
    private static readonly string[] s_places = ["sit", "talk", "work", "stand-work", "hammer", "happy", "sleep", "down", "greet"];

    public static readonly ClipSet Well = Create("idle", "walk", "happy");
    public static readonly ClipSet InTrouble = Create("sad", "sad-walk", "sad");

    private static ClipSet Create(string idle, string walk, string glad) => new ClipSet(
    [
        new Clip("idle") { Pose = idle, Loops = true }, new Clip("walk") { Pose = walk, Loops = true },
        .. s_places.Select(name => new Clip(name, 3)
        {
            Loops = true, Pose = name switch { "sleep" => "sleep", "happy" => glad, "sit" or "down" => idle == "idle" ? "sit" : idle, _ => idle },
        }),
    ]).While("walk", (PetController.PetIsMoving, 1));
}
