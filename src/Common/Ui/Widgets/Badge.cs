using System.Numerics;
using Pax.Engine;

namespace Torvane.UI;

/// <summary>A small red sign at the corner of a button, which says that something new or useful waits behind the button.</summary>
public sealed class Badge : Component
{
    public Label Label { get; set; } = null!;

    /// <summary>The number or word on the badge. An empty text hides the badge.</summary>
    public string Text
    {
        get => Object.ActiveSelf ? Label.Text : "";
        set
        {
            if (Text == value) return;
            var isShown = value != "";
            if (isShown) Label.Text = value;
            if (Object.ActiveSelf == isShown) return;
            Object.ActiveSelf = isShown;
            if (Object.IsActive) Pop();
        }
    }

    /// <summary>Shows an icon in place of a number. An empty name hides the badge. From now on the badge is green, also for texts.</summary>
    public void ShowIcon(string icon)
    {
        var ground = Object.Get<Picture>()!;
        ground.Image = "badge-good";
        ground.Slice = 0;
        Text = icon == "" ? "" : $"<sprite name={icon}>";
    }

    private void Pop()
    {
        Object.LocalScale = Vector3.Zero;
        Object.Beat(1.2f, Theme.BadgeSeconds);
    }
}
