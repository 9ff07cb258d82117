using Autofac;
using Torvane.Core.Game.Utils;
using Torvane.UI;

namespace Torvane.Pax.Economy;

public sealed class GoalsModule : GameModule
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<GoalStatisticChecker>().Keyed<IGoalChecker>(GoalStatisticChecker.Id).SingleInstance();
        builder.RegisterType<QuestDataServiceCore>().As<IQuestDataService>().SingleInstance();
        builder.RegisterType<PaxQuestPersistentService>().As<IQuestPersistentService>().SingleInstance();
        builder.RegisterType<PaxQuestEventListener>().AsSelf().As<IQuestEventListener>().SingleInstance();
        builder.RegisterTypes(typeof(QuestOperator), typeof(QuestGroupController));
        builder.RegisterTypes(
            typeof(PaxQuestSystemDescriptionService), typeof(QuestRewards), typeof(QuestPlaces), typeof(UIQuestsAdapter)).SingleInstance();
        builder.RegisterType<PaxQuestSystem>().AsSelf().As<QuestSystem>().SingleInstance();
        builder.AddGrants<QuestRewards>(QuestRewards.Source, rewards => rewards.FindAll());

        builder.AddMenu<QuestsMenu, QuestsMenuController>();
        builder.HudButton<QuestsMenuController>(QuestsMenu.Button, menu => menu.ShowMenu());
        builder.HudAlert<QuestsAlertCalculator>(QuestsMenu.Button);
        // Colours of a goal's progress, such as 3/10. "Negative" is for the first number, "neutral" for the rest.
        builder.RegisterInstance(new ColorLibrary
        {
            ["quests_progress_negative_color"] = Theme.Good, ["quests_progress_neutral_color"] = Theme.Ink,
        });

        builder.RegisterInstance(new DailyPrizesSettings("DAILY_PRIZES"));
        builder.RegisterType<DailyPrizesSystem>().SingleInstance();
        builder.AddMenu<DailyPrizesPopup, DailyPrizesPopupController>();
    }
}
