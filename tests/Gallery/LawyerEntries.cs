using Pax.Engine;
using Torvane.Pax.Economy;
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
        ["hired"] = UiEntries.PlayThen(game => game.Resolve<LawyerDraftMenuController>().ShowMenu()
            .OnComplete(() => game.Resolve<World>().Scenes.FindObject("MakeOfferButton")!.Get<ButtonBase>()!.onClick!())),
        ["hire-five"] = UiEntries.PlayThen(game =>
        {
            game.Resolve<BonusesSystem>().UpdateBonus(game, "QUANTITY_EMPLOYEES_DRAFT", 2);
            game.Resolve<LawyerDraftSystem>().GenerateCandidates();
            game.Resolve<LawyerDraftMenuController>().ShowMenu();
        }),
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
        ["card"] = UiEntries.PlayThen(game =>
        {
            var lawyer = Hire(game);
            lawyer.LawyerModel.SetState(eLawyerHappinessState.HAPPY);
            game.Resolve<LawyerInfoPopupController>().ShowMenu(lawyer, "UI_LAWYER_UNASSIGN");
        }),
        ["school"] = UiEntries.PlayThen(game => game.Resolve<AttributeDraftPopupController>().ShowMenu(Hire(game))),
        ["gift"] = UiEntries.PlayThen(game =>
        {
            var (lawyer, gifts) = (Hire(game), game.Resolve<AttributeGenerator>());
            var gift = gifts.GenerateAttribute(gifts.GetRandomAttribute(eRarity.EPIC)!);
            if (lawyer.TryAddAttribute(gift))
                game.Resolve<DoctorAttributePopupController>().ShowMenu(lawyer, gift, eAttributeActionType.ADD);
        }),
        ["lost-gift"] = UiEntries.PlayThen(game =>
        {
            var lawyer = Hire(game);
            if (lawyer.TryRemoveRandomAttribute(out var gift))
                game.Resolve<DoctorAttributePopupController>().ShowMenu(lawyer, gift, eAttributeActionType.REMOVE);
        }),
    };

    /// <summary>The last of them works in the first office.</summary>
    internal static LawyerController Hire(Services game, int count = 4)
    {
        var lawyers = game.Resolve<LawyersSystem>();
        for (var i = 0; i < count; i++) lawyers.AddLawyer(lawyers.CreateLawyerForDraft("DRAFT")!, ignoreCapacityLimit: true);
        var last = lawyers.HiredLawyers[^1];
        lawyers.AssignLawyerToOffice(last, Office(game));
        return last;
    }

    private static OfficeRoomController Office(Services game) => game.Resolve<IZonesSystem>().All<OfficeRoomController>().First();
}
