using Pax.Engine;
using Torvane.Oro.Utils;
using Torvane.UI;

namespace Torvane.Pax.Commerce;

/// <summary>
/// A shelf of the shop: a title and widgets. A click on the title scrolls to the shelf. The shelf is hidden while all its widgets are hidden.
/// </summary>
public sealed class ShopTabBaseContent : Component
{
    private List<ShopBaseWidget> _widgets = [];

    /// <summary>Raised when the player clicks the title.</summary>
    public event Action<ShopTabBaseContent>? onSelect;

    /// <summary>When the player last clicked a button on this shelf, in seconds of the world's clock; minus infinity if never.</summary>
    public double LastClick => Object.GetAllBelow<ButtonBase>().Max(static button => button.TimeLastClick);

    public static ShopTabBaseContent Make(Layout ui, ShopMenu.eFocusTarget target, string icon, params Component[] parts)
    {
        ShopTabBaseContent content = null!;
        var name = $"{target}".ToPascalCase();
        var title = ui.Heading($"Shop{name}Title", icon, $"UI_SHOP_{target}", () => content.onSelect?.Invoke(content));
        var panel = ui.Panel([ui.PaperPaws(), title, .. parts]).Pad(12, 17, 12, 8);
        panel.Object.Name = $"Shop{name}Content";
        return content = panel.Object.Add<ShopTabBaseContent>();
    }

    public void Refresh()
    {
        foreach (var widget in _widgets) widget.Refresh();
        Object.ActiveSelf = _widgets.Exists(static widget => widget.Object.ActiveSelf);
    }

    /// <summary>Returns the widget of this name, or the shelf's first widget if there is none.</summary>
    public ShopBaseWidget GetChildWidgetByName(string name) => _widgets.Find(widget => widget.Name == name) ?? GetChildWidget(0);
    public ShopBaseWidget GetChildWidget(int index) => _widgets[index];

    protected override void OnCreated() => _widgets = Object.GetAllBelow<ShopBaseWidget>(includeInactive: true);
}
