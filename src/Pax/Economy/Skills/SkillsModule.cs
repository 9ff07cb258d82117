using Autofac;

namespace Torvane.Pax.Economy;

public sealed class SkillsModule : GameModule
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<SkillsSystem>().AsSelf().As<ISkillsSystem>().SingleInstance();
        builder.RegisterType<ConsumableClaimService>().AsSelf().As<IConsumableClaimService>().SingleInstance();
        builder.RegisterTypes(typeof(SkillService), typeof(PaxSkillApplicatorService), typeof(UISkillAdapter)).SingleInstance();
        builder.AddMenu<MiradorSkillMenu, MiradorSkillMenuController>();
        builder.AddMenu<SpecialRewardsMenu, SpecialRewardsMenuController>();
        builder.AddMenu<SkillUseInfoPopup, SkillUseInfoPopupController>();
        builder.MenusFollow<ISkillsSystem>((skills, tell) => skills.RunningSkillsChanged += tell);
        builder.MenusFollow<ConsumableClaimService>((uses, tell) => uses.Claimed += tell);
        builder.HudButton<MiradorSkillMenuController>("SkillsButton", menu => menu.ShowMenu());
    }
}
