using System.Numerics;
using Pax.Engine;

namespace Torvane.UI;

/// <summary>The red dot that says something waits here. Without a text it is gone.</summary>
public sealed class Badge : Component
{
    public Label Label { get; set; } = null!;

    public string Text
    {
        get => Object.ActiveSelf ? Label.Text : "";
        set
        {
            if (Text == value) return;
            if (value != "") Label.Text = value;
            if (Object.ActiveSelf == (value != "")) return;
            Object.ActiveSelf = value != "";
            if (Object.IsActive) Pop();
        }
    }

    /// <summary>Something good to do, in place of a number.</summary>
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
