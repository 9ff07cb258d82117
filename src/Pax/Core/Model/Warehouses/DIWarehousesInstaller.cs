using Autofac;
using Pax.Engine;
using Torvane.Core;
using Torvane.Core.Game.Base.Warehouses;
using Torvane.Frameworks.Quests.Warehouses;

namespace Torvane.Game.Installers;

/// <summary>Every warehouse but those of quests, and the factories of what they hold.</summary>
public sealed class DIWarehousesInstaller : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.AddWarehouse<BuildingWarehouse, Building>();
        builder.AddWarehouse<CharacterWarehouse, Character>();
        builder.AddWarehouse<InventoryWarehouse, Inventory>();
        builder.AddWarehouse<ItemWarehouse, Item>();
        builder.AddWarehouse<PlayerWarehouse, Player>();
        builder.AddWarehouse<ProgressWarehouse, Progress>();
        builder.AddWarehouse<ArenasWarehouse, Arena>();
        builder.AddWarehouse<StatisticsWarehouse, Statistic>();
        builder.AddWarehouse<ChestWarehouse, ChestModel>();
        builder.AddWarehouse<SeasonsWarehouse, ISeason>();
        builder.AddWarehouse<SeasonRewardsWarehouse, ISeasonReward>();
        builder.AddWarehouse<SalesWarehouse, ISale>();
        builder.AddWarehouse<IncrementalSalesWarehouse, IIncrementalSale>();
        builder.RegisterTypes(typeof(Building), typeof(Inventory), typeof(Item));
        builder.RegisterType<CharacterFactory>().As<ICharacterFactory>().SingleInstance();
        builder.RegisterTypes(typeof(ChestModel), typeof(Statistic));
        builder.RegisterType<Season>().As<ISeason>();
        builder.RegisterType<SeasonReward>().As<ISeasonReward>();
        builder.RegisterType<Sale>().As<ISale>();
        builder.RegisterType<IncrementalSale>().As<IIncrementalSale>();
    }
}

public sealed class DIQuestsSystemInstaller : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.AddWarehouse<QuestsWarehouse, Quest>();
        builder.AddWarehouse<QuestsGroupsWarehouse, QuestGroup>();
        builder.RegisterTypes(typeof(Quest), typeof(QuestGroup));
    }
}

/// <summary>Needs the rules of buildings, <see cref="IBuildingSystem"/>, in the same container.</summary>
public sealed class DIBuildingsEventsDispatcher : Module
{
    protected override void Load(ContainerBuilder builder) =>
        builder.RegisterType<BuildingsEventsDispatcher>().AsSelf().As<ITickable>().SingleInstance();
}

internal static class WarehouseRegistration
{
    public static void AddWarehouse<TWarehouse, T>(this ContainerBuilder builder)
        where TWarehouse : IWarehouse<T> where T : class =>
        builder.RegisterType<TWarehouse>().AsSelf().As<IWarehouse<T>>().SingleInstance();
}
