using Torvane.Core;
using Torvane.Core.Game.Base.Warehouses;
using Torvane.Kernel;
using Torvane.Online;

namespace Torvane.Kit;

/// <summary>The player's account in a game with buildings and characters.</summary>
public sealed class KitUserController(
    UserModel user, IWarehouse<Character> characters, IBuildingSystem buildings, CallFactory calls, IMessageBusGlobalSubscriber messageBus)
    : UserController(user)
{
    /// <summary>
    /// Buys a resource for premium currency, of which a rest has to remain. The balances change at once; when the server
    /// refuses, the game starts anew.
    /// </summary>
    public bool ConvertResourcesFromPremium(string premiumResource, string resourceName, int amount)
    {
        var price = buildings.GetPremiumForResource(resourceName, amount);
        if (GetResourceAmount(premiumResource) <= price) return false;
        var call = calls.Create<CallUserConvertResource>();
        call.amount = amount;
        call.resource = resourceName;
        call.Call(onFail: _ => messageBus.Notify(new SyncErrorEvent(ErrorCodes.ResultFatalError)));
        SpendResource(premiumResource, price);
        AddResourceAmount(resourceName, amount);
        return true;
    }

    /// <summary>The level of the player's own character; −1 without one.</summary>
    public int GetUserCurrentLevel() => characters.Find("MAIN_PLAYER-" + GetIdUser())?.Level ?? -1;
}
