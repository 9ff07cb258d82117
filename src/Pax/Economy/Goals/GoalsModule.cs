using Autofac;

namespace Torvane.Pax.Economy;

public sealed class GoalsModule : GameModule
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<GoalStatisticChecker>().Keyed<IGoalChecker>("CHECK_STATISTIC").SingleInstance();
        builder.RegisterType<QuestDataServiceCore>().As<IQuestDataService>().SingleInstance();
        builder.RegisterType<PaxQuestPersistentService>().As<IQuestPersistentService>().SingleInstance();
        builder.RegisterTypes(typeof(QuestOperator), typeof(QuestGroupController));
        builder.RegisterType<PaxQuestSystemDescriptionService>().SingleInstance();
        builder.RegisterType<PaxQuestSystem>().AsSelf().As<QuestSystem>().SingleInstance();
        builder.JoinGame<PaxQuestSystem>(s => s.Initialize(), dispose: s => s.Dispose());
    }
}
