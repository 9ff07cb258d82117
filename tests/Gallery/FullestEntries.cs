using Pax.Engine;
using Pax.Tests.Game;
using Torvane.UI;

namespace Pax.Gallery;

/// <summary>Entries for menus with the longest texts and lists, such as `fullest strays`. `./check` opens them in all languages.</summary>
public static class FullestEntries
{
    public static readonly Dictionary<string, Action<World>> Screens = new()
    {
        ["reputation"] = EconomyEntries.Screens["reputation"],
        ["office"] = UiEntries.PlayThen(game =>
        {
            new RunningPractice(game.Resolve<World>()).Build("SURGERY_01");
            game.Resolve<IZoneMenus>().Open((PaxZoneController)game.Resolve<IZonesSystem>().Find("SURGERY_01")!);
        }),
        ["staff"] = ShowLawyers((game, _) => game.Resolve<LawyerDraftMenuController>().ShowMenu()
            .OnComplete(() => game.Resolve<World>().Scenes.FindObject("LawyerStaffTab")!.Get<TabButton>()!.Select())),
        ["lawyer"] = ShowLawyers((game, lawyer) =>
            game.Resolve<LawyerInfoPopupController>().ShowMenu(lawyer, "UI_LAWYER_UNASSIGN", optionTone: Tone.Blue)),
        ["strays"] = Show(game => game.Resolve<PetsMenuController>()
            .ShowRescueSubMenuWithSelectedPet(game.Resolve<RescueUIAdapter>().GetRescuablePets()[0])),
        ["guests"] = Show(game => game.Resolve<PetsMenuController>().ShowSubMenu(ePetsSubMenuType.SHELTER, instant: true)),
        ["guest"] = Show(game => game.Resolve<AnimalInfoPopupController>().ShowMenu(Guest(game))),
        ["families"] = Show(game => game.Resolve<PetsMenuController>().ShowSubMenu(ePetsSubMenuType.ADOPTION, instant: true)),
        ["match"] = Show(game => game.Resolve<AdoptionMenuController>().ShowWithSelectedPet(Guest(game))),
        ["home"] = Show(game =>
        {
            var skills = game.Resolve<ISkillsSystem>();
            game.Resolve<IConsumableClaimService>().ClaimConsumable("FAMILY_PHOTO", 1);
            skills.TryActivate(skills.Find("FAMILY_PHOTO")!);
            game.Resolve<AdoptionScorePopupController>().Show(Guest(game), game.Resolve<AdoptionSystem>().Families[0]);
        }),
    };

    /// <summary>Starts a game with 12 lawyers who have all the talents that they can have. Passes the last one to the action.</summary>
    private static Action<World> ShowLawyers(Action<Services, LawyerController> open) => UiEntries.PlayThen(game =>
    {
        var last = LawyerEntries.Hire(game, 12);
        var talents = game.Resolve<AttributeGenerator>();
        foreach (var lawyer in game.Resolve<LawyersSystem>().HiredLawyers)
        {
            bool hasRoom;
            do hasRoom = lawyer.TryAddAttribute(talents.GenerateAttribute(talents.GetRandomAttribute(eRarity.EPIC)!));
            while (hasRoom);
        }
        open(game, last);
    });

    private static ShelterPetController Guest(Services game) => game.Resolve<ShelterService>().ShelterPets[0];

    private static Action<World> Show(Action<Services> open) => UiEntries.PlayThen(game =>
    {
        PetEntries.Fill(game, guests: 12, isFullest: true);
        open(game);
    });
}
