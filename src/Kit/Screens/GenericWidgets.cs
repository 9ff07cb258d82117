using System.Numerics;
using Pax.Engine;
using Torvane.UI;

namespace Torvane.Pax.Game.UI.Widgets;

/// <summary>A price, and beside it what comes with it: a picture and a word.</summary>
public sealed class ExtendedLabelButton : Component
{
    private Picture _extensionIcon = null!;
    private Label _extensionLabel = null!;

    public BuyButton Button { get; private set; } = null!;
    public Action? OnClick { get; set; }

    /// <summary>Otherwise it can't be pressed, whatever the player has.</summary>
    public bool IsActive { get => !Button.ForceDisable; set => Button.ForceDisable = !value; }

    /// <summary>What is empty stays as it was; a picture that there is none of is left out.</summary>
    public void SetData(double price, string iconName = "", string label = "")
    {
        Button.SetPrice(price);
        if (iconName != "") _extensionIcon.Object.ActiveSelf = World.Pictures.Has(iconName);
        if (iconName != "" && _extensionIcon.Object.ActiveSelf) _extensionIcon.Image = iconName;
        if (label != "") _extensionLabel.Text = label;
    }

    protected override void OnCreated()
    {
        var ui = new Layout(Object);
        ui.Row(_extensionIcon = ui.Icon("clock", 30), _extensionLabel = ui.Label("Extension", TextStyle.Body).Share(),
            Button = ui.Buy("ExtendedButton", () => OnClick?.Invoke()));
    }
}

/// <summary>One line that something is amiss. It may make room for itself in the part around it.</summary>
public sealed class AlertMessageWidget : Component
{
    private Label _label = null!;
    private bool _active;

    public Preferred? ParentLayout { get; set; }

    /// <summary>How much higher that part is while there is a message.</summary>
    public float LayoutOffset { get; set; }

    public void ShowMessage(string message)
    {
        _label.Text = message;
        SetActive(true);
    }

    public void Hide()
    {
        _label.Text = "";
        SetActive(false);
    }

    protected override void OnCreated()
    {
        var ui = new Layout(Object);
        ui.Row(ui.Icon("lock", 28), _label = ui.Label("Message", TextStyle.Body with { Color = Theme.Bad }).Share());
        Object.ActiveSelf = ParentLayout is not null && LayoutOffset != 0;
    }

    private void SetActive(bool active)
    {
        if (_active == active) return;
        _active = active;
        if (ParentLayout is { } around && LayoutOffset != 0) around.Size += new Vector2(0, active ? LayoutOffset : -LayoutOffset);
        else Object.ActiveSelf = active;
    }
}
