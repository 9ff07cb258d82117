using Autofac;
using Pax.Engine;
using Torvane.Pax.Game.City;

namespace Torvane.Pax.Pets;

/// <summary>Ways to a guest or a stray: from a banner, and from the city.</summary>
public sealed class PetScreens : IPetScreens, IPetTaps
{
    [Inject] private readonly PetsMenuController _petsMenu = null!;
    [Inject] private readonly AnimalInfoPopupController _infoPopup = null!;
    [Inject] private readonly ShelterChoicePopupController _choicePopup = null!;
    [Inject] private readonly ShelterService _shelter = null!;
    [Inject] private readonly IZonesSystem _zones = null!;
    [Inject] private readonly PaxUISystem _uiSystem = null!;
    [Inject] private readonly World _world = null!;

    public void ShowStray(HomelessPetModel pet) => _petsMenu.ShowRescueSubMenuWithSelectedPet(pet);
    public void ShowGuest(ShelterPetController pet) => _infoPopup.ShowMenu(pet);

    public bool TryOpenPlace(SceneObject tapped)
    {
        if (tapped.GetAbove<PetClickableSlotView>() is not { } place) return false;
        if (tapped.GetAbove<PaxZoneView>() is not { } view || _zones.Find(view.Id) is not BaseRoomController area) return false;
        OpenBesideCity(() => _choicePopup.ShowMenu(area, place, pet: null));
        return true;
    }

    public bool TryOpenPet(SceneObject tapped)
    {
        if (tapped.GetAbove<PaxPeopleView>() is not { PeopleType: ePaxPeopleType.SHELTER_PET } view) return false;
        if (_shelter.ShelterPets.FirstOrDefault(pet => pet.View == view) is not { } guest) return false;
        OpenBesideCity(() => _infoPopup.ShowMenu(guest));
        return true;
    }

    /// <summary>Beside an open folder the city can be tapped: that one gives way.</summary>
    private void OpenBesideCity(Action open)
    {
        if (!_uiSystem.IsMenuOpen) open();
        else _world.Loop.Start(async () =>
        {
            if (await _uiSystem.CloseMenus(static _ => true)) open();
        });
    }
}

public sealed class PetScreensModule : GameModule
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterTypes(typeof(PetsUIAdapter), typeof(ShelterUIAdapter), typeof(PetGuides)).SingleInstance();
        builder.RegisterType<PetScreens>().AsImplementedInterfaces().SingleInstance();
        builder.RegisterType<PetPlaces>().AsSelf().As<ISlotEventsListener>().SingleInstance();
        builder.Register(services => new PetsAlertsCalculator(services.Resolve<RescueUIAdapter>())).SingleInstance();
        builder.AddMenu<PetsMenu, PetsMenuController>();
        builder.AddPetsPage<ShelterSubMenu>();
        builder.AddPetsPage<RescueSubMenu>();
        builder.AddMenu<RescueMenu, RescueMenuController>();
        builder.AddMenu<RescueSucceedPopup, RescueSucceedPopupController>();
        builder.AddMenu<ShelterZoneMenu, ShelterZoneMenuController>();
        builder.AddMenu<ShelterChoicePopup, ShelterChoicePopupController>();
        builder.AddMenu<ShelterAssignPopup, ShelterAssignPopupController>();
        builder.AddMenu<AnimalInfoPopup, AnimalInfoPopupController>();
        builder.AddGuide<TutorialConditionRescue>(eTutorial.RESCUE);
        builder.AddGuide<TutorialConditionNeedsGive>(eTutorial.NEEDS_GIVE);
        builder.HudButton<PetsMenuController>("PetsButton", menu => menu.ShowMenu());
        builder.HudAlert<PetsAlertsCalculator>("PetsButton");
        builder.HudButton<PetsMenuController>("ActiveRescueButton", menu => menu.ShowSubMenu(ePetsSubMenuType.RESCUE, instant: false));
        builder.HudButton<RescueUIAdapter>("ActiveRescueButton", secondsLeft: rescue => rescue.RescueTimeUnscaled);
        builder.HudAlert<ActiveRescueAlertsCalculator>("ActiveRescueButton");
        builder.RegisterType<ActiveRescueAlertsCalculator>().SingleInstance();
    }
}

/// <summary>Somebody waits at the door.</summary>
public sealed class ActiveRescueAlertsCalculator(RescueUIAdapter rescue) : IAlertsCalculator
{
    public int CalculateNumberOfAlerts() => rescue.IsRescueFinished(rescue.CurrentRescue) ? 1 : 0;
}
