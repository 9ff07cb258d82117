using Autofac;
using Torvane.Core;
using Torvane.Core.Game.Base.System;
using Torvane.Core.Game.Base.Systems;
using Torvane.Frameworks.Clans.Installers;
using Torvane.Frameworks.CombatLog;
using Torvane.Frameworks.Statistics;
using Torvane.Game.Installers;
using Torvane.Online.Items;

namespace Torvane.Kit;

/// <summary>All services of the kit. They stand on the client of the server, and on the warehouses.</summary>
public sealed class KitModule : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<KitDynamicModel>().As<IGameDynamicModel>().SingleInstance();
        builder.RegisterModule<DIStatisticsSystemInstaller>();
        builder.RegisterModule<DIBuildingServiceInstaller>();
        builder.RegisterModule<DIItemServiceInstaller>();
        builder.RegisterModule<DICharacterServiceInstaller>();
        builder.RegisterModule<DIChestServiceInstaller>();
        builder.RegisterModule<DIFriendsServiceInstaller>();
        builder.RegisterModule<DIQuestsSystemInstaller>();
        builder.RegisterModule<DIQuestsServiceInstaller>();
        builder.RegisterModule<DISeasonSystemInstaller>();
        builder.RegisterModule<DIInBoxSystemInstaller>();
        builder.RegisterModule<DiClanSystemInstaller>();
        builder.RegisterModule<DiCombatLogInstaller>();
    }
}
