using Pax.Engine;
using Torvane.Core.Game.Utils;
using Torvane.UI;

namespace Torvane.Pax.GameUi;

public enum eCurrencyType { MONEY, GEMS, TOKENS, REAL_MONEY }

/// <summary>
/// A price in one of the currencies. By itself it can be pressed as long as the player can pay. A lack of gems or marbles leads to
/// where there are more, so such a price can always be pressed, but looks like any other that is too high.
/// </summary>
public class BuyButton : PriceButton, IFrame
{
    private eCurrencyType type;
    private double? price;
    private string _language = "";
    private bool _forceDisable;
    private bool _isOutOfReach;

    [Inject] private readonly ICurrencyService _currencyService = null!;
    [Inject] private readonly PaxUISystem _uiSystem = null!;

    /// <summary>It can't be pressed, whatever the player has.</summary>
    public bool ForceDisable
    {
        get => _forceDisable;
        set
        {
            if (_forceDisable == value) return;
            _forceDisable = value;
            RefreshInteractable();
        }
    }

    public void SetCurrencyType(eCurrencyType currency)
    {
        if (type == currency) return;
        type = currency;
        this.Calm(currency is eCurrencyType.GEMS or eCurrencyType.REAL_MONEY ? Pointer.DearCalmSeconds : Pointer.LongCalmSeconds);
        Write();
    }

    public void SetPrice(double amount)
    {
        if (price == amount && _language == World.Texts.Language) return;
        price = amount;
        _language = World.Texts.Language;
        Write();
    }

    /// <summary>As the store writes it. Only the store knows whether the player has so much.</summary>
    public void SetPrice(string text, bool isOutOfReach)
    {
        SetPrice("", text);
        IsOutOfReach = isOutOfReach;
    }

    public bool HasEnoughMoney(double amount) => type switch
    {
        eCurrencyType.MONEY => _currencyService.MoneyController.CanAffordCurrencyPrice(amount),
        eCurrencyType.TOKENS => _currencyService.TokensController.CanAffordCurrencyPrice(amount),
        _ => true,
    };

    public virtual void OnFrame(float seconds) => Refresh();

    private bool IsOutOfReach
    {
        set
        {
            if (_isOutOfReach == value) return;
            _isOutOfReach = value;
            OnInteractableSet();
        }
    }

    protected override string RestingSprite => _isOutOfReach ? DisabledSprite : base.RestingSprite;
    protected override Color TextColor => _isOutOfReach ? Theme.Bad : base.TextColor;

    protected override void Refuse()
    {
        base.Refuse();
        _uiSystem.Header.Blink(type);
    }

    private void Write()
    {
        if (price is not { } amount) return;
        var text = amount == 0 ? World.Texts.Get("UI_FREE")
            : type is eCurrencyType.GEMS or eCurrencyType.TOKENS ? Math.Truncate(amount).ToDotSeparated("N0")
            : Math.Ceiling(amount).ToMoney(World.Texts);
        SetPrice(type switch
        {
            eCurrencyType.MONEY => "money",
            eCurrencyType.GEMS => "gem",
            eCurrencyType.TOKENS => "token",
            _ => "",
        }, text);
        Refresh();
    }

    private void Refresh()
    {
        CanPay = HasEnoughMoney(price ?? 0);
        if (type != eCurrencyType.REAL_MONEY)
            IsOutOfReach = type == eCurrencyType.GEMS && !_currencyService.CanAffordPrice(CurrencyService.GEMS_CURRENCY, price ?? 0);
        RefreshInteractable();
    }

    private void RefreshInteractable()
    {
        var isReady = CanPay && !ForceDisable;
        if (Interactable != isReady) Interactable = isReady;
    }
}
