using Pax.Engine;
using Torvane.UI;
using static Torvane.Globals.MiradorGlobalsConstants;

namespace Torvane.Pax.Pets;

/// <summary>Strays on offer, and the one that the van fetches.</summary>
public sealed class RescueService(
    RescueDailyChecksController dailyChecks, ITutorialProgressService tutorials, ShelterService shelter, IGlobalsSystem globals,
    Services services, World world)
{
    private readonly List<RescueSlotController> _slots = [];

    [Inject] private readonly RescueEventListener _listener = null!;
    [Inject] private readonly InvestigationSystem _research = null!;
    [Inject] private readonly PetTagsUnlockService _tags = null!;

    /// <summary>Somebody is on offer, on the way, here, or has moved in.</summary>
    public event Action? RescuesChanged;

    /// <summary>A stray has moved in as this guest; true if his coat is new to the player.</summary>
    public event Action<ShelterPetController, bool>? PetMovedIn;

    public bool AreRescuesEnabled => tutorials.IsCompleted(nameof(eTutorial.RESCUE));
    public IReadOnlyList<RescueSlotController> RescueSlots => _slots;
    public int VideosLeft => dailyChecks.VideosLeft;
    public int MaxVideos => dailyChecks.MaximumDailyVideoRefreshes;

    /// <summary>The one that is being fetched, or waits to be let in. There is one van.</summary>
    public RescueSlotController? CurrentRescue
    {
        get
        {
            foreach (var slot in _slots)
                if (slot.Status is eRescueStatus.Rescuing or eRescueStatus.Rescued) return slot;
            return null;
        }
    }

    public void Initialize() => _research.InvestigationFinished += Learn;

    public void Dispose()
    {
        _research.InvestigationFinished -= Learn;
        _slots.Clear();
    }

    /// <summary>Each has its own turn, also if another one fails.</summary>
    public void Tick(float deltaTime)
    {
        for (var i = 0; i < _slots.Count; i++)
        {
            try { _slots[i].Tick(deltaTime); }
            catch (Exception exception) { world.Log.ErrorOnce(exception, "A stray"); }
        }
    }

    /// <summary>Places are never taken away.</summary>
    public void RefreshSlotCount()
    {
        while (_slots.Count < globals.GetInt(BASE_DRAFT_PETS)) AddSlot().Initialize();
    }

    public bool HasFreeSlotForPet(ePetType type) => shelter.GetAvailableSpace(type) > 0;

    /// <summary>The trip has been paid for. False when there is nobody to fetch, or the van is busy.</summary>
    public bool RescueAnimal(HomelessPetModel pet)
    {
        if (!IsOnOffer(pet) || _slots.Find(slot => slot.Pet == pet) is not { } slot)
        {
            world.Log.Error($"No slot found with pet {pet.TemplateId}");
            return false;
        }
        slot.StartRescue();
        return true;
    }

    /// <summary>Only while the van is free.</summary>
    public bool IsOnOffer(HomelessPetModel pet) =>
        CurrentRescue is null && _slots.Exists(slot => slot.Pet == pet && slot.Status == eRescueStatus.WaitingRescue);

    public void CompleteRescueTime(HomelessPetModel pet) => FindCurrent(pet, eRescueStatus.Rescuing)?.CompleteRescueTime();

    /// <summary>He gets a basket first, and only then his place here is free. Null without one: he goes on waiting.</summary>
    public ShelterPetController? CompleteRescue(HomelessPetModel pet)
    {
        if (FindCurrent(pet, eRescueStatus.Rescued) is not { } slot) return null;
        if (shelter.CreateShelterPet(pet.TemplateId, pet.Name, pet.Tags) is not { } guest)
        {
            world.Log.Error($"Error: Can't acommodate the pet {pet.TemplateId} in the shelter.");
            return null;
        }
        slot.CompleteRescue();
        var isNew = _listener.OnPetRescueFinished(pet);
        world.Log.Tell(PetMovedIn, listener => listener(guest, isNew), nameof(PetMovedIn));
        return guest;
    }

    /// <summary>New faces everywhere, except for the one whose trip is paid for: he stays until he is let in.</summary>
    public void RefreshLongestSlot()
    {
        foreach (var slot in _slots)
            if (slot != CurrentRescue) slot.TryGeneratePet(force: true);
        RefreshSlotCount();
    }

    /// <summary>How many seconds the player still waits in each place with this status.</summary>
    public IEnumerable<float> GetWaits(eRescueStatus status) =>
        AreRescuesEnabled ? _slots.Where(slot => slot.Status == status).Select(slot => slot.TimeLeftUnscaled) : [];

    public void ResetPassives() => dailyChecks.Reset();
    public bool TryWatchVideo() => dailyChecks.TryWatchVideo();

    public RescueSaveModel GenerateSaveModel() => new()
    {
        slotSaves = [.. _slots.Select(slot => slot.GenerateSaveModel())], dailyChecksSaveModel = dailyChecks.GenerateSaveModel(),
    };

    public void LoadFromSaveModel(RescueSaveModel save)
    {
        _slots.Clear();
        foreach (var record in save.slotSaves) AddSlot().Load(record);
        dailyChecks.Load(save.dailyChecksSaveModel);
        RefreshSlotCount();
    }

    /// <summary>Puts prepared strays into the places that there are.</summary>
    public void LoadForTutorial(RescueSaveModel save)
    {
        for (var i = 0; i < Math.Min(save.slotSaves.Count, _slots.Count); i++) _slots[i].Load(save.slotSaves[i]);
        RefreshSlotCount();
        Tell();
    }

    internal void Tell() => world.Log.Tell(RescuesChanged, listener => listener(), nameof(RescuesChanged));

    /// <summary>What research tells about strays from now on, it also tells about those on offer and about guests.</summary>
    private void Learn(string investigationId)
    {
        var strays = _slots.Select(slot => slot.Pet).OfType<HomelessPetModel>().ToList();
        if (investigationId == PetTagsUnlockService.DISCOVER)
            foreach (var tag in strays.SelectMany(pet => pet.Tags)) _tags.DiscoverTag(tag);
        else if (investigationId == PetTagsUnlockService.REVEALED)
        {
            var count = _tags.GetRevealedTagsAmount();
            foreach (var guest in shelter.ShelterPets)
                for (var i = 0; i < Math.Min(count, guest.PetModel.Tags.Count); i++) guest.RevealTagAt(i);
            foreach (var tag in strays.SelectMany(pet => pet.Tags.Take(count))) _tags.RevealTag(tag);
        }
        else return;
        Tell();
    }

    private RescueSlotController AddSlot()
    {
        var slot = new RescueSlotController();
        services.Fill(slot);
        _slots.Add(slot);
        return slot;
    }

    private RescueSlotController? FindCurrent(HomelessPetModel pet, eRescueStatus status)
    {
        if (CurrentRescue is not { } current || current.Pet != pet)
            world.Log.Error("current rescue does not match the model provided");
        else if (current.Status == status) return current;
        else world.Log.Error($"current rescue is not in state {status}");
        return null;
    }
}
