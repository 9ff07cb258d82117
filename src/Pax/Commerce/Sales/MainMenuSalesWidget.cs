using Pax.Engine;
using Torvane.Core.Game.Utils.ExtensionMethods;
using Torvane.UI;

namespace Torvane.Pax.Commerce;

/// <summary>Over the city each sale has a button with its time left. The first is always there, those of further sales come below it.</summary>
public sealed class MainMenuSalesWidget : Component
{
    private SalesButtonWidget _first = null!;
    private Repeated<SalesButtonWidget> _further = null!;

    [Inject] private readonly UISalesAdapter _sales = null!;
    [Inject] private readonly SalesMenuController _menu = null!;

    /// <summary>The sale of the first button.</summary>
    public PaxSaleDynamicModel? First => _first.Sale;

    /// <summary>New players see none of them.</summary>
    public void Refresh()
    {
        var sales = _first.Object.ActiveSelf ? _sales.ListSales() : [];
        _first.SetData(sales.FirstOrDefault());
        _further.Show([.. sales.Skip(1)], static (button, sale) => button.SetData(sale));
    }

    protected override void OnCreated()
    {
        _first = Object.FindChild("SalesButton")!.Add<SalesButtonWidget>();
        _further = new Repeated<SalesButtonWidget>(this, (ui, place) =>
        {
            SalesButtonWidget button = null!;
            return button = ui.Hud($"SalesButton_{place + 1}", "gift", "UI_HUD_OFFER", () => _menu.ShowMenu(button.Sale!))
                .Object.Add<SalesButtonWidget>();
        });
    }
}

/// <summary>What makes one of the buttons over the city that of a sale.</summary>
public sealed class SalesButtonWidget : Component
{
    private HudButton _button = null!;
    private SaleTimer _timer = null!;

    [Inject] private readonly UISalesAdapter _sales = null!;

    public PaxSaleDynamicModel? Sale => _timer.Sale;

    public void SetData(PaxSaleDynamicModel? sale)
    {
        if (sale is not null && _sales.GetSaleInfo(sale.id) is { } info) _button.Icon.Image = _sales.GetSaleButtonSprite(info);
        if (sale != Sale) _timer.Sale = sale;
    }

    protected override void OnCreated()
    {
        _button = Object.Get<HudButton>()!;
        _timer = Object.Add(new SaleTimer
        {
            Write = left => _button.TimeLeft = left.ToShortReadableTime(World.Texts, 2, TIME_UNIT.SECOND, TIME_UNIT.DAY),
        });
    }
}
