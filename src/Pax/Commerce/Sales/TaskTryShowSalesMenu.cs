using Pax.Engine;
using Torvane.Online;
using Torvane.UI;
using Task = Torvane.Core.Task;

namespace Torvane.Pax.Commerce;

/// <summary>
/// At the start of the game, shows the player a sale that he can pay for, and waits until he has closed it. Ends at once if there is none, a menu is
/// open, the store hasn't opened, or the guide RESOURCES isn't completed.
/// </summary>
public sealed class TaskTryShowSalesMenu : Task
{
    [Inject] private readonly INativeInAppSystem _store = null!;
    [Inject] private readonly UISalesAdapter _sales = null!;
    [Inject] private readonly ITutorialProgressService _guides = null!;
    [Inject] private readonly SalesMenuController _menu = null!;
    [Inject] private readonly PaxUISystem _uiSystem = null!;

    protected override void DoStart()
    {
        var canShow = !_uiSystem.IsMenuOpen && _store.areNativeInAppsLoaded && _guides.IsCompleted(nameof(eTutorial.RESOURCES));
        var sale = canShow ? _sales.FindSaleToOffer(onlyAffordable: true) : null;
        if (sale is null) Complete();
        else _menu.ShowMenu(sale, Complete);
    }
}
