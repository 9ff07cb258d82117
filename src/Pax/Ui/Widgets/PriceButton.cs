using Pax.Engine;
using Torvane.Core.Audio;

namespace Torvane.UI;

/// <summary>
/// A button with a price. What is too dear can't be bought, but pressed all the same: it shakes its head. Either that is heard, or
/// <see cref="onRefused"/> leads on.
/// </summary>
public class PriceButton : ButtonBase
{
    private bool _canPay = true, _wasTooHigh;

    public Action? onRefused;

    /// <summary>What one gets for it, above the price; none on small ones.</summary>
    public Label? Heading { get; set; }
    public Label PriceLabel { get; set; } = null!;

    public bool CanPay
    {
        get => _canPay;
        set
        {
            if (_canPay == value) return;
            _canPay = value;
            Interactable = value;
        }
    }

    public void SetPrice(string icon, string price) => PriceLabel.Text = icon == "" ? price : $"<sprite name={icon}> {price}";

    public override void OnPointerDown(PointerEvent e)
    {
        base.OnPointerDown(e);
        _wasTooHigh = !CanPay;
    }

    /// <summary>Coins may come in under the hand: what was too dear as it was pressed is bought as he lets go.</summary>
    public override void OnPointerClick(PointerEvent e)
    {
        base.OnPointerClick(e);
        if (!IsMeant) return;
        if (!CanPay) Refuse();
        else if (_wasTooHigh && !IsResting) OnClickDetected();
    }

    protected override Color TextColor => CanPay ? base.TextColor : Theme.Bad;

    protected virtual void Refuse()
    {
        ShakeHead();
        if (onRefused is null) SoundService?.PlaySound(Sounds.TooDear);
        else onRefused();
    }
}
