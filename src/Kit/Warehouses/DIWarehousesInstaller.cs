using Autofac;
using Torvane.Core;
using Torvane.Core.Game.Base.Warehouses;

namespace Torvane.Game.Installers;

/// <summary>
/// Registers the collections of buildings, items, characters and so on, called warehouses. <see cref="WarehouseFilling"/> fills most of them.
/// </summary>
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
        builder.AddWarehouse<IncrementalSalesWarehouse, IIncrementalSale>();
        builder.RegisterType<IncrementalSale>().As<IIncrementalSale>();
    }
}

internal static class WarehouseRegistration
{
    public static void AddWarehouse<TWarehouse, T>(this ContainerBuilder builder)
        where TWarehouse : IWarehouse<T> where T : class =>
        builder.RegisterType<TWarehouse>().AsSelf().As<IWarehouse<T>>().SingleInstance();
}
