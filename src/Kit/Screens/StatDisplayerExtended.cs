using Pax.Engine;
using Torvane.UI;

namespace Torvane.Pax.GameUi;

/// <summary>A statistic of a room with its icon, value and title.</summary>
public sealed class StatDisplayerExtended : Component
{
    private Picture _icon = null!;
    private Label _label = null!, _title = null!;

    public void SetStatProvider(StatModel stat)
    {
        _icon.Image = stat.iconName;
        _label.Text = stat.value;
        _title.Text = stat.title;
    }

    protected override void OnCreated()
    {
        var ui = new Layout(Object);
        ui.Card(_icon = ui.Icon("cases", 28), _label = ui.Label("Value", TextStyle.CardTitle),
            _title = ui.Label("Title", TextStyle.Caption));
    }
}
