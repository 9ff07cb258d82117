using Pax.Engine;
using Torvane.Pax.Game;
using Torvane.Pax.Lawyers;
using Torvane.UI;

namespace Pax.Gallery;

/// <summary>The lawyers' screens, in a practice that has hired some: `lawyers staff`.</summary>
public static class LawyerEntries
{
    public static readonly Dictionary<string, Action<World>> Screens = new()
    {
        ["hire"] = UiEntries.PlayThen(game => game.Resolve<LawyerDraftMenuController>().ShowMenu()),
        ["staff"] = UiEntries.PlayThen(game =>
        {
            Hire(game);
            game.Resolve<LawyerDraftMenuController>().ShowMenu()
                .OnComplete(() => game.Resolve<World>().Scenes.FindObject("LawyerStaffTab")!.Get<TabButton>()!.Select());
        }),
        ["assign"] = UiEntries.PlayThen(game =>
        {
            Hire(game);
            game.Resolve<AssignLawyerMenuController>().Show(Office(game));
        }),
        ["card"] = UiEntries.PlayThen(game => game.Resolve<LawyerInfoPopupController>().ShowMenu(Hire(game), "UI_LAWYER_UNASSIGN")),
        ["school"] = UiEntries.PlayThen(game => game.Resolve<AttributeDraftPopupController>().ShowMenu(Hire(game))),
    };

    /// <summary>The first of them works in the first office.</summary>
    private static LawyerController Hire(Services game, int count = 4)
    {
        var lawyers = game.Resolve<LawyersSystem>();
        for (var i = 0; i < count; i++) lawyers.AddLawyer(lawyers.CreateLawyerForDraft("DRAFT")!, ignoreCapacityLimit: true);
        var first = lawyers.HiredLawyers[0];
        lawyers.AssignLawyerToOffice(first, Office(game));
        return first;
    }

    private static OfficeRoomController Office(Services game) => game.Resolve<IZonesSystem>().All<OfficeRoomController>().First();
}
