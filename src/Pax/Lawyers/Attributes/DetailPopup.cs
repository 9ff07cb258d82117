using Pax.Engine;
using Torvane.UI;

namespace Torvane.Pax.Lawyers;

/// <summary>Content of a <see cref="DetailPopup"/>. The rarity is shown on a coloured tab, unless it is null.</summary>
public sealed record UIDetailModel(string icon, string title, string description, eRarity? rarity = null);

/// <summary>Popup that explains something that another menu shows only as an icon or in a few words, such as a talent.</summary>
public sealed class DetailPopup : PaxMenu
{
    private Picture _icon = null!, _rarityTab = null!;
    private Label _description = null!, _rarity = null!;

    public void SetData(UIDetailModel model)
    {
        // A question stands in the middle of the window, so a popup that explains something in it stands there, too.
        var isOverQuestion = _uiSystem.CurrentMenuInStack?.Popup is { Place: PopupPlace.Question };
        Popup!.Place = isOverQuestion ? PopupPlace.Question : PopupPlace.Detail;
        Popup.Title.Text = model.title;
        _description.Text = model.description;
        _icon.Image = model.icon;
        _rarityTab.Object.ActiveSelf = model.rarity is not null;
        if (model.rarity is not { } rarity) return;
        _rarityTab.Color = rarity.Look().Frame;
        _rarity.Text = World.Texts.Get(rarity.TextKey());
    }

    protected override void Compose(Layout ui)
    {
        var popup = ui.Popup(PopupPlace.Detail, "", "diploma", ui.Panel(ui.Row(
            _icon = ui.Icon("", 64),
            ui.Column(
                ui.Row(_rarityTab = RarityTab(ui)),
                _description = ui.Label("Description", TextStyle.Message with { Align = TextAlign.Left })).Share()).Gap(14)));
        popup.Dim.Object.Add(new Beside { OnClick = OnCloseButtonClicked });
    }

    private Picture RarityTab(Layout ui)
    {
        var tab = ui.Row(_rarity = ui.Label("Rarity", TextStyle.Timer with { Size = 12 })).Pad(10, 2, 10, 2);
        tab.Align = Points.Middle;
        return tab.Object.Dress("card-frame", catchesPointer: false).High(22);
    }

    /// <summary>Calls <see cref="OnClick"/> when the player clicks beside the popup.</summary>
    private sealed class Beside : Component, IPointerClick
    {
        public required Action OnClick { get; init; }

        public void OnPointerClick(PointerEvent e) => OnClick();
    }
}

public sealed class DetailPopupController : MenuController<DetailPopup>
{
    public void ShowMenu(UIDetailModel model)
    {
        menu.SetData(model);
        ShowMenu();
    }
}
