using Pax.Engine;
using Torvane.UI;
using static Torvane.Globals.MiradorGlobalsConstants;

namespace Torvane.Pax.Pets;

public enum eAdoptionSlotState { EMPTY, WAITING_ADOPTION, WAITING_RESTOCK }

public sealed class AdoptionSaveModel
{
    /// <summary>As long as nobody has played.</summary>
    public bool isDefault = true;
    public List<AdoptionSlotSaveModel> slots = [];
    public int DailyVideosCount;
    public int LastDayChecked;

    /// <summary>In seconds.</summary>
    public float timeToNextDraft;
}

public sealed class AdoptionSlotSaveModel
{
    public eAdoptionSlotState state;
    public float timeLeft;
    public AdoptionFamilySaveModel? family;
}

/// <summary>
/// A guest, and a family who would take it home. What they thank with is settled as they meet: a family photo that runs out, or
/// whatever else changes while the player looks on, changes nothing about it.
/// </summary>
public sealed class PreparedAdoption(FamilyModel family, ShelterPetController pet, int score, int factor)
{
    public FamilyModel Family => family;
    public ShelterPetController Pet => pet;
    public int Factor => factor;
    public int Rosettes => score * factor;

    /// <summary>
    /// The rosettes on their way to the purse. They are the player's as soon as the guest has left, also if the game ends before he
    /// takes them. Null if there are none.
    /// </summary>
    public Flight? Thanks { get; internal set; }
}

/// <summary>
/// The families who wait for an animal. Each has a place of its own; once it has found somebody, the place stays free for a
/// while. Nobody comes before the guide has shown how it goes.
/// </summary>
public sealed class AdoptionSystem(
    IGlobalsSystem globals, FamilyGeneratorService generator, ShelterService shelter, PetTagsUIAdapter tags, SkillService skills,
    IResourcesEffectsService effects, ITutorialProgressService guides, ISessionService sessions, GameSystem game, World world)
{
    private readonly List<AdoptionSlot> _slots = [];
    private readonly List<FamilyModel> _families = [];
    private int _dailyVideosCount, _lastDayChecked;
    private bool _isRenewed;

    [Inject] private readonly AdoptionEventsListener _events = null!;

    private sealed class AdoptionSlot
    {
        public eAdoptionSlotState State { get; set; }
        public FamilyModel? Model { get; set; }
        public float TimeLeft { get; set; }
    }

    /// <summary>Somebody has come or gone. Told once a frame.</summary>
    public event Action? FamiliesChanged;

    /// <summary>Those who wait now, in the order of their places.</summary>
    public IReadOnlyList<FamilyModel> Families => _families;
    public bool IsAdoptionAvailable => guides.IsCompleted(nameof(eTutorial.ADOPTION));
    public int MaxVideos => globals.GetInt(ADOPT_DAILY_REFRESH_VIDEOS);

    public int VideosLeft
    {
        get
        {
            var today = sessions.GetDaysSinceFirstSession();
            if (_lastDayChecked < today)
            {
                _dailyVideosCount = 0;
                _lastDayChecked = today;
            }
            return MaxVideos - _dailyVideosCount;
        }
    }

    private int MaxFamilies => globals.GetInt(ADOPTION_FAMILIES_AMOUNT);

    public void Tick(float deltaTime)
    {
        if (!IsAdoptionAvailable) return;
        var hasChanged = _isRenewed;
        foreach (var slot in _slots)
        {
            if (slot.State == eAdoptionSlotState.WAITING_RESTOCK) slot.TimeLeft -= deltaTime;
            var isDue = slot.State == eAdoptionSlotState.WAITING_RESTOCK && slot.TimeLeft <= 0;
            if (slot.State == eAdoptionSlotState.EMPTY || isDue) hasChanged |= GenerateFamily(slot);
        }
        if (hasChanged) TellChange();
        if (!_isRenewed) return;
        _isRenewed = false;
        game.SaveGame();
    }

    public void Dispose()
    {
        _slots.Clear();
        _families.Clear();
    }

    public PreparedAdoption Prepare(FamilyModel family, ShelterPetController pet) => new(
        family, pet, tags.GetAdoptionTotalScoreByFamily(pet, family), (int)skills.GetFactor(eSkillType.TOKEN_BOOSTER));

    /// <summary>
    /// The guest moves out, and what the family gives lies in the same save. False when the family has left meanwhile, or the guest
    /// lives here no more: then everything stays as it is.
    /// </summary>
    public bool Adopt(PreparedAdoption adoption)
    {
        var family = adoption.Family;
        var pet = adoption.Pet;
        if (_slots.Find(slot => slot.Model == family) is not { } slot || !shelter.ShelterPets.Contains(pet))
        {
            world.Log.Info($"Family {family.Id} and {pet.PetModel.Name} have missed each other");
            return false;
        }
        slot.Model = null;
        slot.State = eAdoptionSlotState.WAITING_RESTOCK;
        slot.TimeLeft = generator.GetRestockDelay();
        adoption.Thanks = effects.Earn(eResourceType.TOKENS, adoption.Rosettes);
        _events.OnAdoptionCompleted(family, pet);
        TellChange();
        return true;
    }

    /// <summary>Somebody comes at once, also before the time for families.</summary>
    public void ForceFamily()
    {
        if (_slots.Count > 0 && GenerateFamily(_slots[0])) TellChange();
    }

    /// <summary>All families leave. The next step brings others, saves, and tells it once.</summary>
    public void RefreshAdoptionDraft()
    {
        _events.OnFamiliesLeft(_families);
        foreach (var slot in _slots)
        {
            slot.Model = null;
            slot.State = eAdoptionSlotState.EMPTY;
        }
        _families.Clear();
        _isRenewed = true;
    }

    public void OnVideoButtonClicked() => _dailyVideosCount++;
    public void ResetPassives() => _dailyVideosCount = 0;

    public AdoptionSaveModel GenerateSaveModel() => new()
    {
        isDefault = false, DailyVideosCount = _dailyVideosCount, LastDayChecked = _lastDayChecked,
        slots = _slots.ConvertAll(slot => new AdoptionSlotSaveModel
        {
            state = slot.State, timeLeft = slot.TimeLeft, family = slot.Model?.GenerateSaveModel(),
        }),
    };

    public void Load(AdoptionSaveModel save)
    {
        while (_slots.Count < MaxFamilies) _slots.Add(new AdoptionSlot());
        if (save.isDefault) return;
        if (save.slots.Count != _slots.Count) world.Log.Info("save model inconsistency - number of slots does not match");
        foreach (var (slot, saved) in _slots.Zip(save.slots)) Load(slot, saved);
        _dailyVideosCount = save.DailyVideosCount;
        _lastDayChecked = save.LastDayChecked;
        TellChange();
    }

    /// <summary>A place that waits for a family which wasn't saved is empty: somebody else comes.</summary>
    private void Load(AdoptionSlot slot, AdoptionSlotSaveModel saved)
    {
        slot.State = saved.state;
        slot.TimeLeft = saved.timeLeft;
        slot.Model = null;
        if (saved.state != eAdoptionSlotState.WAITING_ADOPTION) return;
        if (saved.family is { } family) slot.Model = FamilyModel.From(family, generator.GetNextId());
        else slot.State = eAdoptionSlotState.EMPTY;
    }

    private bool GenerateFamily(AdoptionSlot slot)
    {
        if (generator.GenerateRandomFamily([.. _slots.Select(other => other.Model).OfType<FamilyModel>()]) is not { } family)
        {
            slot.State = eAdoptionSlotState.WAITING_RESTOCK;
            slot.TimeLeft = FamilyGeneratorService.DefaultRestockSeconds;
            return false;
        }
        slot.Model = family;
        slot.State = eAdoptionSlotState.WAITING_ADOPTION;
        _events.OnAdoptionGenerated(family);
        return true;
    }

    private void TellChange()
    {
        _families.Clear();
        foreach (var slot in _slots)
            if (slot.Model is { } family) _families.Add(family);
        world.Log.Tell(FamiliesChanged, static listener => listener(), "A change of families");
    }
}
