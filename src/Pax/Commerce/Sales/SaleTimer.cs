using Pax.Engine;
using Torvane.Core.Game.Utils.ExtensionMethods;

namespace Torvane.Pax.Commerce;

/// <summary>How long a sale still lasts. It is written when the second changes.</summary>
public sealed class SaleTimer : Component, IFrame
{
    private PaxSaleDynamicModel? _sale;
    private int _secondsShown = -1;

    [Inject] private readonly UISalesAdapter _sales = null!;

    public required Action<int> Write { get; init; }

    public PaxSaleDynamicModel? Sale
    {
        get => _sale;
        set
        {
            _sale = value;
            _secondsShown = -1;
            OnFrame(0);
        }
    }

    public void OnFrame(float seconds)
    {
        if (_sale is null || _sales.GetSaleTimeLeft(_sale) is var left && left == _secondsShown) return;
        _secondsShown = left;
        Write(left);
        if (left == 0) _sales.OnSaleOver();
    }
}
