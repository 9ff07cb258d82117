using Autofac;

namespace Torvane.Pax.Lawyers;

public sealed class LawyersModule : GameModule
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterTypes(typeof(LawyersSystem), typeof(LawyerDraftSystem), typeof(AttributeGenerator),
            typeof(AttributeDailyDraft), typeof(LawyerHiringSystem), typeof(PaxBalanceService),
            typeof(UILawyerAdapter), typeof(LawyerDismissal)).SingleInstance();
        builder.RegisterInstance(RarityColors.Library());
        builder.RegisterInstance(new PeopleMind(ePaxPeopleType.LAWYER, ViewsAtStart: 2, () => new LawyerGraph()));
        builder.AddMenu<LawyerDraftMenu, LawyerDraftMenuController>();
        builder.AddMenu<AssignLawyerMenu, AssignLawyerMenuController>();
        builder.AddMenu<LawyerInfoPopup, LawyerInfoPopupController>();
        builder.AddMenu<AttributeDraftPopup, AttributeDraftPopupController>();
        builder.AddMenu<DetailPopup, DetailPopupController>();
        builder.MenusFollow<LawyersSystem>((lawyers, tell) => lawyers.RosterChanged += tell);
        builder.MenusFollow<LawyerDraftSystem>((draft, tell) => draft.CandidatesChanged += tell);
        builder.AddReminder<LawyerDraftSystem>("DRAFT_NEXT_ROLL", draft => [draft.TimeLeft]);
        builder.HudButton<LawyerDraftMenuController>("LawyersButton", menu => menu.ShowMenu());
    }
}
