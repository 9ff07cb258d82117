using System.Numerics;
using Pax.Engine;
using Torvane.Pax.Game.City;
using Torvane.UI;

namespace Pax.Gallery;

/// <summary>Entries for the menus of adoption and for the album of breeds, such as `families match`.</summary>
public static class AdoptionEntries
{
    public static readonly Dictionary<string, Action<World>> Screens = new()
    {
        ["faces"] = UiEntries.PlayThen(ShowFaces),
        ["waiting"] = Show(game => game.Resolve<PetsMenuController>().ShowSubMenu(ePetsSubMenuType.ADOPTION, instant: true)),
        ["match"] = Show(game => game.Resolve<AdoptionMenuController>().ShowWithSelectedPet(Guest(game))),
        ["home"] = Show(game => game.Resolve<AdoptionScorePopupController>().Show(Guest(game), game.Resolve<AdoptionSystem>().Families[0])),
        ["thanks"] = Show(async game =>
        {
            await game.Resolve<World>().Loop.Seconds(0.1);
            game.Resolve<AdoptionMenuController>().ShowWithSelectedPet(Guest(game));
            await game.Resolve<World>().Loop.Seconds(0.5);
            game.Resolve<AdoptionScorePopupController>().Show(Guest(game), game.Resolve<AdoptionSystem>().Families[0]);
            var accept = game.Resolve<AdoptionScorePopup>().Object.FindBelow("AdoptionAcceptButton")!.Get<ButtonBase>()!;
            await game.Resolve<World>().Loop.Until(() => accept.Interactable);
            accept.onClick!();
        }),
        ["album"] = Show(game => game.Resolve<PetsMenuController>().ShowSubMenu(ePetsSubMenuType.COLLECTION, instant: true)),
        ["breed"] = Show(game => game.Resolve<CollectionInfoPopupController>().ShowMenu(ePetBreed.PUG)),
    };

    private static ShelterPetController Guest(Services game) => game.Resolve<ShelterService>().ShelterPets[1];

    private static Action<World> Show(Action<Services> open) => Show(UiEntries.AtOnce(open));

    /// <summary>
    /// Starts a game and opens something in it. Each guest has one known trait more than the one before. The first family likes one trait of
    /// the second guest and dislikes another. The album has two facts about pugs.
    /// </summary>
    private static Action<World> Show(Func<Services, Task> open) => UiEntries.PlayThen(game =>
    {
        PetEntries.Fill(game);
        var guests = game.Resolve<ShelterService>().ShelterPets;
        for (var i = 0; i < guests.Count; i++)
        {
            var knownTags = Math.Min(i + 1, guests[i].PetModel.Tags.Count);
            for (var tag = 0; tag < knownTags; tag++) guests[i].ActivateTagAt(tag);
        }
        guests[0].RevealTagAt(1); // The player sees its name, but it doesn't count for families yet.
        var family = game.Resolve<AdoptionSystem>().Families[0];
        family.DesiredTags[0] = guests[1].PetModel.Tags[0].Id;
        family.UndesiredTags.Clear();
        family.UndesiredTags.Add(guests[1].PetModel.Tags[1].Id);
        foreach (var trivia in new[] { "PET_TRIVIA_PUG_1", "PET_TRIVIA_PUG_2" })
            game.Resolve<PetsCollectionService>().UnlockTrivia(ePetBreed.PUG, trivia);
        game.Resolve<PetsCollectionQuestsService>().UpdateQuest(ePetBreed.PUG);
        return open(game);
    });

    /// <summary>Shows random portraits of family members, each beside the figure that walks in the city.</summary>
    private static void ShowFaces(Services game) => game.Resolve<World>().Scenes.Load("Faces", scene =>
    {
        const int aboveAllMenus = 2000;
        scene.Add<Canvas>(canvas => canvas.Order = aboveAllMenus);
        scene.Add<Picture>(picture => picture.Color = Theme.Manila);
        scene.Add(new Arrangement { Flow = Flow.Grid, Cell = new Vector2(75), Gap = 5, Padding = new Vector4(4), Align = Points.Middle });
        var ui = new Layout(scene);
        var portraits = game.Resolve<PortraitCreationService>();
        for (var i = 0; i < 36; i++)
        {
            var portrait = portraits.CreateRandomPortrait();
            AdoptionDraftWidget.Make(ui, 75).SetData(portrait);
            ui.Picture("", 75, 75).Object.Add<FigurePicture>(figure => figure.Body = People.Of(FamilyLooks.LikenessOf(portrait), Mood.Happy));
        }
    });
}
