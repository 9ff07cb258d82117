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

    private void Pop()
    {
        Object.LocalScale = Vector3.Zero;
        Object.Beat(1.2f, Theme.BadgeSeconds);
    }
}
