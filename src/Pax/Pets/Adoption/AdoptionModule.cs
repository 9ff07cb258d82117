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
        builder.JoinGame<AdoptionDraftSystem>(tick: (s, seconds) => s.Tick(seconds));
        builder.JoinGame<AdoptionSystem>(tick: (s, seconds) => s.Tick(seconds), dispose: s => s.Dispose());
        builder.JoinAway<AdoptionDraftSystem>((s, seconds) => s.Tick(seconds));
        builder.JoinAway<AdoptionSystem>((s, seconds) => s.Tick(seconds));
        builder.JoinSave<AdoptionDraftSystem>("adoptionSaveModel",
            (s, root) => root.adoptionSaveModel = s.GenerateSaveModel(),
            (s, root) => s.LoadPersistentData(root.adoptionSaveModel));

        // GameOrder loads these families after the guests and the collection of pets.
        builder.JoinSave<AdoptionSystem>("adoptionSystem", load: (s, root) => s.Load(root.adoptionSaveModel));
    }
}
