using System.Numerics;
using Pax.Engine;
using Pax.Tests.Game;
using Pax.Tests.Game.Start;
using Torvane.UI;

namespace Pax.Tests.GameUi;

public sealed class CalmHandsTests
{
    /// <summary>Whatever is chosen in a folder, and whatever can be done about it, all of its buttons stay where they are.</summary>
    [Theory]
    [InlineData(540, 960)]
    [InlineData(1280, 800)]
    public void No_button_moves_away_from_under_the_pointer(int width, int height)
    {
        using var practice = new Practice(new PlayedGame(width: width, height: height).UntilPlaying());
        practice.CloseMenus();
        practice.BuildVariety();
        Action[] folders =
        [
            () => practice.Get<NewBuildingsMenuController>().ShowMenu(),
            () => practice.Get<InvestigationsMenuController>().ShowMenu(),
            () => practice.Get<MiradorSkillMenuController>().ShowMenu(),
            () => practice.Get<LawyerDraftMenuController>().ShowMenu(),
            () => practice.Get<PetsMenuController>().ShowSubMenu(ePetsSubMenuType.RESCUE, instant: true),
            .. new[] { "RECEPTION", "CONSULTATION_01", "MONEY_VAULT", "LODGING", "SHELF_BANDAGES" }.Select(room =>
                (Action)(() => practice.Get<IZoneMenus>().Open(practice.Room<PaxZoneController>(room)))),
        ];
        foreach (var open in folders)
        {
            practice.CloseMenus();
            practice.Do(open);
            practice.World.Play(1);
            var folder = practice.Get<PaxUISystem>().CurrentMenuInStack!;
            var cards = folder.Object.GetAllBelow<ChoiceCard>().ToList();
            Assert.NotEmpty(cards);
            foreach (var card in cards)
            {
                var places = folder.Object.GetAllBelow<ButtonBase>().ToDictionary(button => button, PlaceOf);
                practice.Do(() => card.onClick!());
                practice.World.Play(0.5);
                foreach (var (button, place) in places)
                    if (button.Object.IsActive && Vector2.Distance(place, PlaceOf(button)) > 1)
                        Assert.Fail($"{card.Name} of {folder.Name} moves {button.Name} by {PlaceOf(button) - place}");
            }
        }
        Assert.Empty(practice.Problems);

        static Vector2 PlaceOf(ButtonBase button) => button.Object.Area!.ToScreen(default);
    }
}
