using Autofac;
using Newtonsoft.Json;
using Newtonsoft.Json.Converters;
using Pax.Engine;
using Torvane.Core;
using Torvane.Core.Game.Base.Warehouses;
using Torvane.Frameworks.Clans.Model;
using Torvane.Frameworks.Clans.Systems;
using Torvane.Messaging;

namespace Torvane.Frameworks.Clans.Events
{
    public readonly record struct ClanMemberJoinEvent(string ClanId) : IMessageBusEvent;
    public readonly record struct ClanMemberLeaveEvent(string ClanId) : IMessageBusEvent;
}

namespace Torvane.Frameworks.Clans.Installers
{
    public sealed class ClanWarehouse(World world) : DataWarehouse<IClan>(world);

    /// <summary>Creates the members of clans when the player's data is read from JSON.</summary>
    public sealed class ClanMemberJsonCreationConverter(ClanMemberFactory makeMember) : CustomCreationConverter<IClanMember>
    {
        public override IClanMember Create(Type objectType) => makeMember();
    }

    public sealed class DiClanSystemInstaller : Module
    {
        protected override void Load(ContainerBuilder builder)
        {
            builder.RegisterType<Clan>().As<IClan>();
            builder.RegisterType<ClanMember>().As<IClanMember>();
            builder.RegisterType<ClanMemberJsonCreationConverter>().AsSelf().As<JsonConverter>().SingleInstance();
            builder.RegisterType<ClanWarehouse>().AsSelf().As<IWarehouse<IClan>>().SingleInstance();
            builder.RegisterType<ClanSystem>().AsSelf().As<IClanSystem>().SingleInstance();
        }
    }
}
