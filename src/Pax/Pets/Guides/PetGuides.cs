using System.Collections;
using System.Numerics;
using Pax.Engine;
using Torvane.Cameras;
using Torvane.UI;

namespace Torvane.Pax.Pets;

/// <summary>What two guides need before they begin.</summary>
public sealed class PetGuides(PaxGameStaticModel data, World world)
{
    private const int TripSeconds = 5;

    [Inject] private readonly RescueService _rescue = null!;
    [Inject] private readonly ShelterService _shelter = null!;

    public void Prepare(string guide)
    {
        if (guide == nameof(eTutorial.RESCUE)) OfferTwoStrays();
        else if (guide == nameof(eTutorial.NEEDS)) MakeHungry();
    }

    /// <summary>The first two strays cost nothing, and aren't far away.</summary>
    private void OfferTwoStrays() => _rescue.LoadForTutorial(new RescueSaveModel
    {
        slotSaves = [Stray("Cookie", ePetType.CAT, "SIAMESE_01", "TAG_06"), Stray("Papu", ePetType.DOG, "PUG_01", "TAG_01")],
    });

    private static RescueSlotSaveModel Stray(string name, ePetType type, string template, string tag) => new()
    {
        status = (int)eRescueStatus.WaitingRescue,
        timeLeft = int.MaxValue,
        pet = new HomelessPetSaveModel
        {
            name = name, petType = (int)type, templateId = template, tags = [new PetTagSaveModel { id = tag }], rescueDuration = TripSeconds,
        },
    };

    /// <summary>
    /// Lets the first guest want a single snack, which makes it happy. If nobody lives here, a guest is made that loves something,
    /// or it could never grow happy.
    /// </summary>
    private void MakeHungry()
    {
        if (_shelter.ShelterPets.Count == 0) world.Log.Info("Non existent pet in shelter and is required for tutorial");
        var guest = _shelter.ShelterPets.FirstOrDefault() ?? _shelter.CreateShelterPet("CHIHUAHUA_01", "Pepinillo", [new PetTagModel("TAG_01")]);
        if (guest is null || !data.shelterRequirements.TryGetValue("REQ_TUTORIAL", out var row)) return;
        guest.PetModel.RequirementsModel.SetStaticModel(row);
    }
}

public sealed class TutorialConditionRescue(RescueService rescueService, ShelterService shelterService) : CityTutorialCondition
{
    public override bool ShouldBeCompleted() => rescueService.CurrentRescue is not null || shelterService.ShelterPets.Count > 0;
}

public sealed class TutorialConditionNeedsGive(ITutorialProgressService tutorialProgressService, ShelterService shelterService)
    : CityTutorialCondition
{
    private const string FOOD_AREA_ID = "FOOD_AREA";

    /// <summary>
    /// Only for a guest at home who is still hungry, and after both guides before this one: without them there may be no shelf, and
    /// no snack to give.
    /// </summary>
    public override bool ShouldStart() => HasNoMenu && tutorialProgressService.IsCompleted(nameof(eTutorial.NEEDS))
        && tutorialProgressService.IsCompleted(nameof(eTutorial.NEEDS_DELIVERY))
        && shelterService.ShelterPets.Any(static pet =>
            pet.PetModel.State == eShelterPetState.IN_SHELTER && pet.Requirements.HasRequirement(eShelterPetRequirements.FOOD));

    public override bool ShouldBeCompleted() => shelterService.ShelterPets.Any(pet => pet.Process.ProcessZoneId == FOOD_AREA_ID);
}

/// <summary>SHOW_GUEST: the first guest from nearby. It stays in its basket, where nothing hides it, until the script's end.</summary>
public sealed class TxtCommandShowGuest(ShelterService shelterService, ICameraService cameraService) : TxtCommandBase
{
    private const float FlightSeconds = 1.2f, RestSeconds = 0.1f;

    /// <summary>An animal is lower than a person, and Poppy's words take the lower half.</summary>
    private static readonly Vector3 s_belowIt = new(0, -0.9f, 0);

    private ShelterPetController? _guest;

    public override IEnumerator Process()
    {
        _guest = shelterService.ShelterPets.FirstOrDefault();
        if (_guest?.View is not { } view) yield break;
        _guest.StayInBasket();
        cameraService.CloseUp(view.Object, FlightSeconds, s_belowIt);
        yield return Wait.Seconds(FlightSeconds + RestSeconds);
    }

    public override void OnFinish() => _guest?.StaysInBasket = false;
}
