using Autofac;

namespace Torvane.Pax.Pets;

public sealed class AdoptionModule : GameModule
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterTypes(
            typeof(PortraitCreationService), typeof(FamilyGeneratorService), typeof(AdoptionSystem), typeof(AdoptionDraftSystem),
            typeof(AdoptionEventsListener), typeof(Farewell)).SingleInstance();
        builder.AddPetsPage<AdoptionSubMenu>();
        builder.AddMenu<AdoptionMenu, AdoptionMenuController>();
        builder.AddMenu<AdoptionScorePopup, AdoptionScorePopupController>();
        builder.MenusFollow<AdoptionSystem>((adoption, tell) => adoption.FamiliesChanged += tell);
        builder.AddGuide<TutorialAdoptionConditional>(eTutorial.ADOPTION);
    }
}
