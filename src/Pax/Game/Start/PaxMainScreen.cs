using Pax.Engine;
using Torvane.Core;
using Torvane.Core.Game.Utils;
using Torvane.UI;

namespace Torvane.Pax.GameUi;

/// <summary>The main screen with the balances of the player's account.</summary>
public sealed class PaxMainScreen : MainScreen
{
    private static readonly (string Tab, string Resource)[] s_balances =
    [
        ("MoneyTab", "money"), ("GemsTab", "gems"), ("TokensTab", "token"), ("BuildersTab", "builder"),
        ("InvestigatorsTab", "investigators"),
    ];

    private readonly List<IDisposable> _subscriptions = [];

    [Inject] private readonly UserController _user = null!;

    /// <summary>None of their menus is there yet.</summary>
    protected override bool Opens(string button) => false;

    /// <summary>Nobody counts stars yet.</summary>
    protected override void InitializeInternal() => Object.FindBelow("PrestigeTab")!.ActiveSelf = false;

    protected override void PreShow()
    {
        foreach (var (tab, resource) in s_balances)
        {
            var counter = Object.FindBelow(tab)!.Get<Counter>()!;
            var subscription = _user.SubscribeLocal(resource, amount =>
                counter.Text = ((double)amount).ToShortNoDecimalsUnit(World.Texts, out var unit) + unit);
            if (subscription is not null) _subscriptions.Add(subscription);
        }
    }

    protected override void PostHide() => Forget();
    protected override void DisposeInternal() => Forget();

    private void Forget()
    {
        foreach (var subscription in _subscriptions) _user.UnSubscribeLocal(subscription);
        _subscriptions.Clear();
    }
}
