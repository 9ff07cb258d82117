using Pax.Engine;
using Torvane.Online;
using Torvane.UI;
using Task = Torvane.Core.Task;

namespace Torvane.Pax.Commerce;

/// <summary>One sale greets the player when the game begins, and guides wait until it has closed.</summary>
public sealed class TaskTryShowSalesMenu : Task
{
    [Inject] private readonly INativeInAppSystem _store = null!;
    [Inject] private readonly UISalesAdapter _sales = null!;
    [Inject] private readonly ITutorialProgressService _guides = null!;
    [Inject] private readonly SalesMenuController _menu = null!;
    [Inject] private readonly PaxUISystem _uiSystem = null!;

    protected override void DoStart()
    {
        if (!_uiSystem.IsMenuOpen && _store.areNativeInAppsLoaded && _guides.IsCompleted(nameof(eTutorial.RESOURCES))
            && _sales.FindSaleToOffer(isInReach: true) is { } sale) _menu.ShowMenu(sale, Complete);
        else Complete();
    }
}
