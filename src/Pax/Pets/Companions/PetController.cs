using Pax.Engine;

namespace Torvane.Pax.Pets;

public sealed class PetModel(int id, PaxPeopleStaticModel template) : PaxPeopleModel(id, template)
{
    public GeneralPetStaticModel PetStaticModel { get; internal set; } = new();
    public TreatmentModel? Treatment { get; set; }
    public string Name { get; internal set; } = "";
    public bool Healed { get; internal set; }

    public string TemplateId => PetStaticModel.id;
    public ePetType Type => PetStaticModel.type;
    public ePetBreed Breed => PetStaticModel.breed;
    public ePetSize Size => PetStaticModel.Size;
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
/// An animal belongs to somebody, and goes with whoever it is told to. In trouble the small ones are carried; afterwards all
/// walk on their own feet.
/// </summary>
public sealed class PetController : PaxPeopleController
{
    public const string PetIsMoving = "petIsMoving", PetIsHeld = "petIsHeld";

    [Inject] private readonly PaxGameStaticModel _data = null!;
    [Inject] private readonly PaxStatisticsService _statistics = null!;
    [Inject] private readonly TreatmentsService _treatments = null!;

    public PetModel PetModel => (PetModel)model;
    public PetTreatmentSubController Treatment { get; private set; } = null!;
    public PaxPeopleController? Owner { get; private set; }
    public PaxPeopleController? Target { get; private set; }

    public bool HasToBeCarried => !PetModel.Healed && (PetModel.Type == ePetType.CAT || PetModel.Size == ePetSize.SMALL);

    /// <summary>At the heel of whoever it goes with, at their feet while they sit, or in their arms.</summary>
    public SceneObject? Anchor => Target?.View is not { VisualData: { } look } person ? null
        : HasToBeCarried ? look.PetHandsTransform
        : person.Animator?.Clip?.Pose == "sit" ? look.PetFeetTransform : look.PetSlotTransform;

    public void AssignOwner(PaxPeopleController owner) => Owner = Target = owner;
    public void SetTarget(PaxPeopleController? target) => Target = target;
    public void SetIsMoving(bool isMoving) => View?.Animator?.Set(PetIsMoving, isMoving);
    public void SetIsHeld(bool isHeld) => View?.Animator?.Set(PetIsHeld, isHeld);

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
    public bool IsIll => !IsHealthy;

    public bool IsHealthy
    {
        get => pet.PetModel.Healed;
        set
        {
            pet.PetModel.Healed = value;
            pet.View?.Animator?.Clips = PetClips.Of(pet.PetModel.Type, pet.PetModel.Size, value);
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
    /// <summary>In its basket, with a summons.</summary>
    public const string InTrouble = "sit_ill";

    private static readonly string[] s_places =
        ["sit", "talk", "work", "stand-work", "hammer", "happy", "sleep", "down", "greet", InTrouble];

    private static readonly Dictionary<(ePetType, ePetSize, bool), ClipSet> s_known = (
        from type in Enum.GetValues<ePetType>()
        from size in Enum.GetValues<ePetSize>()
        from isWell in (bool[])[true, false]
        select ((type, size, isWell), Create(type, size, isWell ? "idle" : "sad", isWell ? "walk" : "sad-walk")))
        .ToDictionary(pair => pair.Item1, pair => pair.Item2);

    /// <summary>Of an animal that the player has yet to meet: it gives nothing away.</summary>
    public static readonly ClipSet Locked = Create(ePetType.ANY, ePetSize.ANY, "idle", "idle");

    public static IEnumerable<ClipSet> All => s_known.Values.Append(Locked);

    /// <summary>In trouble it hangs its head.</summary>
    public static ClipSet Of(ePetType type, ePetSize size, bool isWell) => s_known[(type, size, isWell)];

    /// <summary>Long legs take slow steps. A cat lies down where a dog sits.</summary>
    private static ClipSet Create(ePetType type, ePetSize size, string idle, string walk)
    {
        var pace = size == ePetSize.BIG ? 3.2f : 2.4f;
        var rest = type == ePetType.CAT ? "sleep" : "sit";
        return new ClipSet(
        [
            new Clip("idle") { Pose = idle, Loops = true }, new Clip("swim") { Loops = true }, new Clip("held") { Loops = true },
            new Clip("walk") { Pose = walk, Loops = true, Pace = (PeopleClips.WalkSpeed, pace) },
            .. s_places.Select(name => new Clip(name, 3)
            {
                Loops = true,
                Pose = name switch
                {
                    "sleep" => "sleep", InTrouble => "sad", _ when idle != "idle" => idle,
                    "happy" => "happy", "sit" => "sit", "down" => rest, _ => idle,
                },
            }),
        ]).While("swim", (PeopleClips.WalkType, 1)).While("held", (PetController.PetIsHeld, 1)).While("walk", (PetController.PetIsMoving, 1));
    }
}
