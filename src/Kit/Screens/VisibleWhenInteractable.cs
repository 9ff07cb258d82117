using Pax.Engine;
using Torvane.UI;

namespace Torvane.Pax.GameUi;

/// <summary>Tells an animator whether the button around it can be pressed: an arrow invites only then.</summary>
public sealed class VisibleWhenInteractable : Component, IFrame
{
    public ButtonBase? Button { get; set; }

    /// <summary>The value that the animator knows.</summary>
    public string ParameterName { get; set; } = nameof(IsVisible);

    /// <summary>Otherwise its owner calls <see cref="RefreshState"/>.</summary>
    public bool RefreshOnUpdate { get; set; }
    public bool IsVisible { get; private set; }

    public void OnFrame(float seconds)
    {
        if (RefreshOnUpdate) RefreshState();
    }

    public void RefreshState()
    {
        Button ??= Object.GetAbove<ButtonBase>();
        IsVisible = Button is { Interactable: true };
        Object.Get<Animator>()?.Set(ParameterName, IsVisible);
    }

    protected override void OnFirstFrame() => RefreshState();
}
