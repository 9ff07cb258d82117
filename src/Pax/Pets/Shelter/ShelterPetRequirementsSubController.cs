using Pax.Engine;
using static Torvane.Globals.MiradorGlobalsConstants;

namespace Torvane.Pax.Pets;

/// <summary>How a guest grows happy, and how it gets into trouble now and then.</summary>
public sealed class ShelterPetRequirementsSubController(ShelterPetController pet)
{
    /// <summary>Guides find a guest who has grown happy by this name.</summary>
    public const string TUTORIAL_NAME = "HappyPet";

    [Inject] private readonly ShelterEventsListener _listener = null!;
    [Inject] private readonly DeckSystem _decks = null!;
    [Inject] private readonly IGlobalsSystem _globals = null!;
    [Inject] private readonly Torvane.UI.ITutorialProgressService _tutorials = null!;
    [Inject] private readonly World _world = null!;

    private ShelterPetModel Model => pet.PetModel;
    public ShelterPetRequirementsModel RequirementsModel => Model.RequirementsModel;

    public int PendingAmountOfType(eShelterPetRequirements need) =>
        Model.IsAtMaxLevel ? 0 : RequirementsModel.PendingRequirements.GetValueOrDefault(need);
    public int LevelAmountOfType(eShelterPetRequirements need) => RequirementsModel.LevelRequirements.GetValueOrDefault(need);
    public bool HasRequirement(eShelterPetRequirements need) => PendingAmountOfType(need) > 0;

    public void DecreaseRequirement(eShelterPetRequirements need, int amount)
    {
        if (!HasRequirement(need) || !RequirementsModel.DecreaseRequirements(need, amount)) return;
        if (RequirementsModel.AreAllRequirementsFulfilled()) TryLevelUp();
    }

    public bool TryLevelUp()
    {
        if (Model.IsAtMaxLevel) return false;
        Model.Level++;
        if (!Model.IsAtMaxLevel) RequirementsModel.UpdateRequirements(Model.Level);
        CheckPetShouldGetSick();
        var tag = pet.ActivateNextTag();
        ShowHappiness();
        _listener.OnWellnessLevelUp(pet, tag);
        return true;
    }

    public void CheckPetShouldGetSick()
    {
        if (ShouldGetSick()) StartIncubation();
    }

    /// <summary>Nobody gets into trouble before the player has found a first home, nor twice at once.</summary>
    public bool ShouldGetSick() => _tutorials.IsCompleted(nameof(eTutorial.ADOPTION))
        && !Model.IsSick && !RequirementsModel.IsIncubating && !Model.IsAtMaxLevel
        && _decks.DrawCard(DeckSystem.SHELTER_SICKNESS) == "sick";

    public void StartIncubation() => RequirementsModel.IncubateSickness(_world.Random.Int(
        _globals.GetInt(SHELTER_SICKNESS_INCUBATION_MIN_TIME), _globals.GetInt(SHELTER_SICKNESS_INCUBATION_MAX_TIME)));

    /// <summary>Trouble finds a guest at home.</summary>
    public void Tick(float deltaTime)
    {
        if (!RequirementsModel.IsIncubating) return;
        RequirementsModel.IncubationTime -= deltaTime;
        if (RequirementsModel.IncubationTime > 0 || Model.State != eShelterPetState.IN_SHELTER) return;
        RequirementsModel.IsIncubating = false;
        pet.SetState(eShelterPetState.SICK);
        pet.SendEvent(PeopleEvents.RESET_IDLE);
        _listener.OnPetGotSick(pet);
    }

    public void Load(ShelterPetRequirementsSaveModel save)
    {
        if (Model.Level > 0) ShowHappiness();
        RequirementsModel.Load(save);
    }

    private void ShowHappiness() => pet.View?.Object.Name = TUTORIAL_NAME;
}
