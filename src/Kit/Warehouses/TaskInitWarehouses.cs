using Pax.Engine;
using Torvane.Core.Game.Base.Warehouses;
using Torvane.Kit;
using Torvane.Online;

namespace Torvane.Core;

/// <summary>After the login: makes what is alive of all that the server has sent. A record that nothing fits to is left out.</summary>
public sealed class TaskInitWarehouses : InstantTask
{
    [Inject] private readonly IKitDynamicModel _dynamicModel = null!;
    [Inject] private readonly IKitStaticModel _staticModel = null!;
    [Inject] private readonly IWarehouse<Building> _buildings = null!;
    [Inject] private readonly IWarehouse<Item> _items = null!;
    [Inject] private readonly IWarehouse<Inventory> _inventories = null!;
    [Inject] private readonly IWarehouse<Character> _characters = null!;
    [Inject] private readonly IWarehouse<Player> _players = null!;
    [Inject] private readonly IWarehouse<Arena> _arenas = null!;
    [Inject] private readonly IWarehouse<IIncrementalSale> _incrementalSales = null!;
    [Inject] private readonly IWarehouse<ChestModel> _chests = null!;
    [Inject] private readonly ISalesSystem _salesSystem = null!;
    [Inject] private readonly Building.Factory _makeBuilding = null!;
    [Inject] private readonly Item.Factory _makeItem = null!;
    [Inject] private readonly Inventory.Factory _makeInventory = null!;
    [Inject] private readonly ICharacterFactory _characterFactory = null!;
    [Inject] private readonly IncrementalSaleFactory _makeIncrementalSale = null!;
    [Inject] private readonly ChestFactory _makeChest = null!;

    protected override void Do()
    {
        Fill(_buildings, _dynamicModel.Buildings, id =>
            _dynamicModel.GetBuilding(id) is { } data && _staticModel.GetBuilding(data.templateId) is { } row
                ? _makeBuilding(row, data) : null);
        Fill(_items, _dynamicModel.Items, id =>
            _dynamicModel.GetItem(id) is { } data && _staticModel.GetItem(data.templateId) is { } row ? _makeItem(row, data) : null);
        Fill(_inventories, _dynamicModel.Inventories, id =>
            _dynamicModel.GetInventory(id) is { } data && _staticModel.GetInventory(data.templateId) is { } row
                ? _makeInventory(row, data) : null);
        Fill(_characters, _dynamicModel.Characters.Append(""), MakeCharacter, character => character.Id);
        Fill(_players, _dynamicModel.Players, id => _dynamicModel.GetPlayer(id) is { } data ? new Player(data) : null);
        Fill(_arenas, _staticModel.Arenas, id => _staticModel.GetArena(id) is { } row ? new Arena(row) : null);
        Fill(_incrementalSales, _dynamicModel.IncrementalSales, id =>
        {
            if (_dynamicModel.GetIncrementalSale(id) is not { } data) return null;
            var sale = _makeIncrementalSale();
            sale.AssociateWith(data);
            return sale;
        });
        Fill(_chests, [.. _dynamicModel.PlayerChests, .. _dynamicModel.FreeChests], id =>
        {
            var data = _dynamicModel.GetPlayerChest(id) ?? _dynamicModel.GetFreeChest(id);
            if (data is null || !_staticModel.Chests.Contains(data.templateId)) return null;
            var chest = _makeChest();
            chest.Init(data, _staticModel.GetChest(data.templateId)!);
            return chest;
        }, chest => chest.data!.id);
        _salesSystem.RefreshWarehouses();
    }

    /// <summary>Without an id, the player's own. Where a game has none, its record names no row.</summary>
    private Character? MakeCharacter(string id)
    {
        var data = id == "" ? _dynamicModel.GetMainCharacter() : _dynamicModel.GetCharacter(id);
        return data is { id: not null, templateId: not (null or "") } && _staticModel.GetCharacter(data.templateId) is { } row
            ? _characterFactory.Create(row, data) : null;
    }

    private void Fill<T>(
        IWarehouse<T> warehouse, IEnumerable<string> ids, Func<string, T?> make, Func<T, string>? idOf = null) where T : class
    {
        warehouse.Clear();
        foreach (var id in ids)
        {
            try
            {
                if (make(id) is { } made) warehouse.Register(idOf?.Invoke(made) ?? id, made);
            }
            catch (Exception exception) { World.Log.Error(exception, $"{typeof(T).Name} {id}"); }
        }
        warehouse.ResolvePending();
    }
}
