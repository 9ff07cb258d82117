using R3;

namespace Torvane.Core;

/// <summary>The player's account for the rest of the system: balances held by the server, rating and names.</summary>
public class UserController(UserModel user)
{
    private readonly List<IDisposable> _subscriptions = [];

    public int GetResourceAmount(string resourceName) => user.resources.GetValueOrDefault(resourceName)?.Value ?? 0;

    /// <summary>Answers the new balance; 0, and no change, for a resource that the account does not hold.</summary>
    public int AddResourceAmount(string resourceName, int amount) =>
        user.resources.TryGetValue(resourceName, out var balance) ? balance.Value += amount : 0;

    /// <summary>As <see cref="AddResourceAmount"/>; a balance may go below zero.</summary>
    public int SpendResource(string resourceName, int amount) => AddResourceAmount(resourceName, -amount);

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

    private IDisposable Remember(IDisposable subscription)
    {
        _subscriptions.Add(subscription);
        return subscription;
    }
}
