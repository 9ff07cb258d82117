using Pax.Engine;

namespace Torvane.Pax.Commerce;

public sealed class PaymentScreens : IPaymentScreens
{
    [Inject] private readonly LoadingPopupController _loadingPopup = null!;
    [Inject] private readonly NotEnoughGemsPopupController _notEnoughGemsPopup = null!;

    public Task<T?> WaitFor<T>(Action<Action<T?>> ask) => _loadingPopup.WaitFor(ask);
    public void ShowNotEnoughGems() => _notEnoughGemsPopup.ShowMenu();
}
