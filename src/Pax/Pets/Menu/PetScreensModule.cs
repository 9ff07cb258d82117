using Autofac;

namespace Torvane.Pax.Pets;

public sealed class PetScreensModule : GameModule
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterTypes(typeof(PetsUIAdapter), typeof(ShelterUIAdapter), typeof(PetGuides)).SingleInstance();
        builder.RegisterType<PetScreens>().AsImplementedInterfaces().SingleInstance();
        builder.RegisterType<PetPlaces>().AsSelf().As<ISlotEventsListener>().SingleInstance();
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
        builder.HudAlert<RescueButtonAlertCalculator>("PetsButton");
        builder.HudButton<PetsMenuController>("ActiveRescueButton", menu => menu.ShowSubMenu(ePetsSubMenuType.RESCUE, instant: false));
        // The same button shows the time until the van is back, and is green while the stray waits to be collected.
        builder.HudButton<RescueUIAdapter>("ActiveRescueButton",
            secondsLeft: rescue => rescue.RescueTimeUnscaled, isOn: rescue => rescue.IsRescueFinished(rescue.CurrentRescue));
        builder.HudAlert<ActiveRescueAlertsCalculator>("ActiveRescueButton");
    }
}
