using Pax.Engine;
using Torvane.UI;

namespace Torvane.Pax.Economy;

/// <summary>Offers a helper whom the player hasn't hired yet, with a button to the shop. Hidden if all helpers of this type are hired.</summary>
public sealed class OfflineOfferWidget : Component
{
    private Picture _icon = null!;
    private Label _name = null!, _effect = null!;

    [Inject] private readonly PaxGameStaticModel _data = null!;
    [Inject] private readonly IManagerService _managers = null!;
    [Inject] private readonly UIManagersAdapter _adapter = null!;
    [Inject] private readonly ShopMenuController _shop = null!;
    [Inject] private readonly PaxUISystem _uiSystem = null!;

    /// <summary>Type of the helpers to offer, such as <see cref="ManagersService.PROFITS_TYPE"/>.</summary>
    public string HelperType { get; set; } = "";

    public void Refresh()
    {
        var helperToHire = _data.managers.Values.FirstOrDefault(row => row.type == HelperType && !_managers.HasManager(row.id));
        Object.ActiveSelf = helperToHire is not null;
        if (helperToHire is null) return;
        _icon.Image = _adapter.GetManagerIcon(helperToHire);
        _name.Text = _adapter.GetManagerName(helperToHire);
        _effect.Text = _adapter.GetManagerDescription(helperToHire);
    }

    protected override void OnCreated()
    {
        var ui = new Layout(Object);
        var face = ui.Portrait("", Rarity.Epic);
        _icon = face.Object.Get<Portrait>()!.Face;
        ui.Item(face, _name = ui.Label("Name", TextStyle.RowTitle), _effect = ui.Label("Effect", TextStyle.Second),
            ui.Button("OfflineOfferButton", "UI_GO_TO_SHOP", Open, Tone.Orange).Size(118, 46));
        _managers.ManagersChanged += Refresh;
    }

    protected override void OnDestroyed() => _managers.ManagersChanged -= Refresh;

    /// <summary>
    /// Opens the shop in place of the open menus. <see cref="WelcomeMenu"/> stays open: it pays its coins when it closes, and a new helper makes room
    /// for more of them.
    /// </summary>
    private void Open() => _uiSystem.OpenInstead(() => _shop.Show(ShopMenu.eFocusTarget.SALES), static top => top is not WelcomeMenu);
}
