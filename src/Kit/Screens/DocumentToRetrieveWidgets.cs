using Pax.Engine;
using Torvane.UI;

namespace Torvane.Pax.GameUi;

/// <summary>Lets the player choose which kind of document a courier fetches, or all kinds.</summary>
public sealed class DeliveryBoothChooseDocumentToRetrieveWidget : Component
{
    private ButtonBase _forward = null!, _backward = null!;
    private Label _chosenKindText = null!;
    private Picture _chosenKindIcon = null!;
    private DeliveryBoothController? _booth;

    [Inject] private readonly UIDeliveryBoothAdapter _papers = null!;

    public Action? OnDocumentToRetrieveChanged { get; set; }

    public void SetData(DeliveryBoothController booth) => _booth = booth;

    /// <param name="canUse">Whether the buttons are enabled.</param>
    public void Refresh(bool canUse)
    {
        if (_booth is not { } booth) return;
        _chosenKindText.Text = _papers.GetDeliveryBoothDocumentToRetrieveLocalization(booth);
        _chosenKindIcon.Image = _papers.GetDeliveryBoothDocumentToRetrieveSprite(booth);
        _forward.Interactable = canUse;
        _backward.Interactable = canUse;
    }

    protected override void OnCreated()
    {
        var ui = new Layout(Object);
        ui.Row(_backward = ui.Step("PreviousDocument", -1, Change), _chosenKindIcon = ui.Icon("copies", 46),
            _chosenKindText = ui.Label("Documents", TextStyle.RowTitle).Share(), _forward = ui.Step("NextDocument", +1, Change));
    }

    private void Change(int step)
    {
        if (_booth is not { } booth) return;
        _papers.ChangeDocumentToRetrieve(booth, forward: step > 0);
        OnDocumentToRetrieveChanged?.Invoke();
    }
}

/// <summary>
/// A card with an icon for the kind of document that the player has chosen for a courier. Hidden as long as the booth isn't built or there is only
/// one kind.
/// </summary>
public sealed class DeliveryDocumentToRetrieveWidget : Component
{
    private Arrangement _card = null!;
    private Picture _chosenKindIcon = null!;
    private DeliveryBoothController? _booth;

    [Inject] private readonly UIDeliveryBoothAdapter _papers = null!;

    public void SetData(DeliveryBoothController booth)
    {
        _booth = booth;
        Refresh();
    }

    public void Refresh()
    {
        if (_booth is not { } booth) return;
        _card.Object.ActiveSelf = _papers.DeliveryBoothCanShowDocumentToRetrieve(booth);
        _chosenKindIcon.Image = _papers.GetDeliveryBoothDocumentToRetrieveSprite(booth);
    }

    protected override void OnCreated()
    {
        var ui = new Layout(Object);
        _card = ui.Card(_chosenKindIcon = ui.Icon("copies", 36));
    }
}
