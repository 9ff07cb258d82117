using Pax.Engine;
using R3;
using Torvane.Core.Game.Base.Warehouses;
using Torvane.Kernel;
using Torvane.Online;

namespace Torvane.Core;

/// <summary>The player's account for the rest of the system: balances held by the server, rating and names.</summary>
public sealed class UserController(UserModel user, IWarehouse<Character> characters)
{
    private readonly List<IDisposable> _subscriptions = [];

    [Inject] private readonly CallFactory _callFactory = null!;
    [Inject] private readonly IMessageBusGlobalSubscriber _messageBus = null!;

    /// <summary>It sets the prices. Only a game with buildings has it.</summary>
    [Inject(Optional = true)] private readonly IBuildingSystem? _buildingSystem = null;

    public int GetResourceAmount(string resourceName) => user.resources.GetValueOrDefault(resourceName)?.Value ?? 0;

    /// <summary>Answers the new balance; 0, and no change, for a resource that the account does not hold.</summary>
    public int AddResourceAmount(string resourceName, int amount) =>
        user.resources.TryGetValue(resourceName, out var balance) ? balance.Value += amount : 0;

    /// <summary>As <see cref="AddResourceAmount"/>; a balance may go below zero.</summary>
    public int SpendResource(string resourceName, int amount) => AddResourceAmount(resourceName, -amount);

    /// <summary>
    /// Buys a resource for premium currency, of which a rest has to remain. The balances change at once; when the server
    /// refuses, the game starts anew.
    /// </summary>
    public bool ConvertResourcesFromPremium(string premiumResource, string resourceName, int amount)
    {
        if (_buildingSystem is null) return false;
        var price = _buildingSystem.GetPremiumForResource(resourceName, amount);
        if (GetResourceAmount(premiumResource) <= price) return false;
        var call = _callFactory.Create<CallUserConvertResource>();
        (call.amount, call.resource) = (amount, resourceName);
        call.Call(onFail: _ => _messageBus.Notify(new SyncErrorEvent(ErrorCodes.ResultFatalError)));
        SpendResource(premiumResource, price);
        AddResourceAmount(resourceName, amount);
        return true;
    }

    /// <summary>Calls back at once and on every change; null for a resource that the account does not hold.</summary>
    public IDisposable? SubscribeLocal(string resourceName, Action<int> onAmount) =>
        user.resources.TryGetValue(resourceName, out var balance) ? Remember(balance.Subscribe(onAmount)) : null;

    public IDisposable SubscribeElo(Action<int> onElo) => Remember(user.elo.Subscribe(onElo));

    public void UnSubscribeLocal(IDisposable subscription)
    {
        _subscriptions.Remove(subscription);
        subscription.Dispose();
    }

    public void UnSubscribeLocalAll()
    {
        foreach (var subscription in _subscriptions) subscription.Dispose();
        _subscriptions.Clear();
    }

    public string GetIdUser() => user.id_user;
    public string? GetNick() => user.nick.Value;
    public int GetElo() => user.elo.Value;
    public string? GetShieldUntil() => user.ShieldUntil;
    public string? GetLastAttackRecieved() => user.LastAttackRecieved;
    public IReadOnlyDictionary<string, SocialNetworkData> GetSocialNetworkData() => user.social_network_data;
    public SocialNetworkData? GetSocialNetworkDataByName(string network) => user.social_network_data.GetValueOrDefault(network);

    /// <summary>The level of the player's own character; −1 without one.</summary>
    public int GetUserCurrentLevel() => characters.Find("MAIN_PLAYER-" + user.id_user)?.Level ?? -1;

    private IDisposable Remember(IDisposable subscription)
    {
        _subscriptions.Add(subscription);
        return subscription;
    }
}
