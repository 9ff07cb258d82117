namespace Pax.Gallery;

internal sealed partial class Player
{
    /// <summary>A stray may cost so much of all coins.</summary>
    private const double ShareForStrays = 0.25;

    /// <summary>Poppy leads to them, and so do goals: as long as one of these asks for a stray, it saves for him before all else.</summary>
    private bool _savesForStray;

    /// <summary>Fetches strays, sends guests where they want to be, and gives away whoever is as happy as can be.</summary>
    private void CareForAnimals()
    {
        if (!WaitsForGuide("RESCUE")) Fetch(_game.Resolve<RescueService>());
        if (WaitsForGuide("NEEDS_GIVE")) return;
        var shelter = _game.Resolve<ShelterService>();
        var areas = _game.Resolve<IZonesSystem>().All<ShelterAreaZoneController>();
        foreach (var guest in shelter.ShelterPets.ToList())
        {
            var before = guest.PetModel.State;
            if (before == eShelterPetState.SICK) shelter.SendShelterPetToHeal(guest);
            else if (guest.IsAtMaxLevel && before == eShelterPetState.IN_SHELTER) GiveAway(guest);
            else if (areas.Find(area => area.IsBuilt && Enum.TryParse<eShelterPetRequirements>(area.DocumentId, out var need)
                && guest.Requirements.HasRequirement(need)) is { } wanted) guest.ProcessInZone(wanted.Id);
            if (guest.PetModel.State != before) Idle.End(_world.Clock.Time);
        }
    }

    private void Fetch(RescueService rescue)
    {
        if (rescue.CurrentRescue is { Status: eRescueStatus.Rescued, Pet: { } arrived }) _game.Resolve<RescueUIAdapter>().CompleteRescue(arrived);
        _savesForStray = false;
        if (rescue.CurrentRescue is not null) return;
        var stray = rescue.RescueSlots.Select(slot => slot.Pet).OfType<HomelessPetModel>().Where(pet => rescue.IsOnOffer(pet)
            && !_game.Resolve<RescueUIAdapter>().HasDependencies(pet, out _)
            && rescue.HasFreeSlotForPet(_game.Resolve<PetsCollectionUIAdapter>().GetPetTypeById(pet.TemplateId))).MinBy(pet => pet.RescueCost);
        if (stray is null) return;
        _savesForStray = Minutes >= MinuteOfButtons && stray.RescueCost <= _money.Capacity && HasGoalOfStrays;
        if (stray.RescueCost > _money.GetAmount() * (_savesForStray ? 1 : ShareForStrays)) return;
        _game.Resolve<RescueUIAdapter>().RescuePet(stray);
        _savesForStray = false;
        WithoutPurchase.End(_world.Clock.Time);
        Idle.End(_world.Clock.Time);
    }

    private bool HasGoalOfStrays => _game.Resolve<PaxQuestSystem>().ActiveQuestGroup!.Quests.Values
        .Any(goal => !goal.IsCompleted && goal.GetStaticModel().goal_parameter.Contains(PaxStatisticsService.TotalRescuedPets));

    /// <summary>To the family that thanks him most.</summary>
    private void GiveAway(ShelterPetController guest)
    {
        var adoption = _game.Resolve<AdoptionSystem>();
        var tags = _game.Resolve<PetTagsUIAdapter>();
        if (adoption.Families.MaxBy(family => tags.GetAdoptionTotalScoreByFamily(guest, family)) is not { } best) return;
        var home = adoption.Prepare(best, guest);
        if (!adoption.Adopt(home)) return;
        if (home.Thanks is { } rosettes) _game.Resolve<IResourcesEffectsService>().LetFly(rosettes, default);
        Idle.End(_world.Clock.Time);
    }
}
