using System.Globalization;
using Pax.Engine;

namespace Torvane.Pax.Pets;

/// <summary>Makes the animals that come with clients.</summary>
public sealed class PetsSystem(
    PaxPeopleSystem people, PetsCollectionService collection, PaxGameStaticModel data, PetNameService names, World world)
{
    private const string Template = "PET";

    /// <summary>In place of an animal that the tables don't know any more.</summary>
    [NeedsRow("pets")] public const string Fallback = "HUSKY_04";

    private readonly Dictionary<int, PetController> _pets = [];

    public void Initialize() => _pets.Clear();
    public void Dispose() => _pets.Clear();

    /// <summary>Not yet in the world. An animal that the tables don't know any more is replaced.</summary>
    public PetController? CreatePet(string staticId)
    {
        if (people.CreateController(Template) is not PetController pet) return null;
        if (data.GetPetModel(staticId) is not { } row)
        {
            world.Log.Error($"There is no animal {staticId}");
            row = data.GetPetModel(Fallback);
        }
        pet.PetModel.PetStaticModel = row ?? new GeneralPetStaticModel { id = Fallback };
        pet.PetModel.Name = names.GenerateRandomName();
        _pets.Add(pet.model.id, pet);
        return pet;
    }

    public PetController? CreateRandomUnlockedPet(ePetType? type = null)
    {
        var unlocked = collection.GetUnlockedPetStaticModels().Where(row => type is null || row.type == type).ToList();
        if (unlocked.Count == 0) world.Log.Error("Error. No unlocked pets found.");
        return CreatePet(unlocked.Count > 0 ? world.Random.Pick(unlocked).id : Fallback);
    }

    public void RemovePet(PetController pet)
    {
        _pets.Remove(pet.model.id);
        people.Remove(pet);
    }

    public PetController? FindByID(int uniqueId) => _pets.GetValueOrDefault(uniqueId);
}

/// <summary>Each name is given once before any comes again.</summary>
public sealed class PetNameService(World world)
{
    public const string File = "texts/pet_names.txt";
    public const int FewestLetters = 3, MostLetters = 16;

    private readonly string[] _names = (world.Content.ReadText(File) ?? "")
        .Split(['\r', '\n'], StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries);
    private readonly List<string> _left = [];

    /// <param name="taken">By others whom the player calls by their names. One of these comes only where there is no other.</param>
    public string GenerateRandomName(params IReadOnlyCollection<string> taken)
    {
        if (_left.All(taken.Contains))
        {
            _left.Clear();
            _left.AddRange(_names);
        }
        if (_left.Count == 0) return "";
        var free = _left.Except(taken).ToList();
        var name = world.Random.Pick(free.Count > 0 ? free : _left);
        _left.Remove(name);
        return name;
    }

    /// <summary>Long enough to be called, and nothing that a label would take for a colour or a picture.</summary>
    public static bool IsName(string name) => new StringInfo(name.Trim()).LengthInTextElements is >= FewestLetters and <= MostLetters
        && !name.Any(letter => letter == '<' || char.IsControl(letter));

    /// <summary>The text for one that the player has not met yet.</summary>
    public static string GetUnknownNameKey(ePetType type) => $"UI_UNKNOWN_{type}";
}

/// <summary>The animal that somebody has brought.</summary>
public sealed class PetsSubController(PaxPeopleController owner, PetsSystem pets)
{
    public PetController? Pet { get; private set; }
    public bool HasPet => Pet is not null;

    public void AssignPet(PetController pet)
    {
        if (Pet is { } known)
        {
            owner.World.Log.Error($"Client {owner.model.id} already has a pet with id {known.model.id}");
            return;
        }
        Pet = pet;
        pet.AssignOwner(owner);
    }

    /// <summary>It walks as whoever it goes with walks.</summary>
    public void Tick() => Pet?.SetIsMoving(Pet.Target?.View?.IsMoving == true);
    public void TeleportToTarget(bool playSameAnimation) => Pet?.TeleportToTarget(playSameAnimation);

    /// <summary>Back to its person, wherever it was put.</summary>
    public void ForceFreeZone()
    {
        if (Pet is not { } pet) return;
        pet.AssociatedZone.FreeZone();
        pet.Slot.FreeCurrentSlot();
        pet.SetTarget(owner);
        pet.SendEvent(PeopleEvents.FORCE_FOLLOW_TARGET);
    }

    public void DestroyPet()
    {
        if (Pet is not { } pet) return;
        Pet = null;
        pets.RemovePet(pet);
    }
}
