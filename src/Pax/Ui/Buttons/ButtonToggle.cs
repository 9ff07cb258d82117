using System.Numerics;
using Pax.Engine;

namespace Torvane.UI;

/// <summary>A switch that grows and shows its name while it is on.</summary>
public class ButtonToggle : Component
{
    private const string AnimationsId = "UI";
    private const float ChangeSeconds = 0.2f;

    private Switch? _toggle;
    private bool _isSubscribedToEvents;

    public Action<bool>? onSelected;
    public Action<bool>? onDeselected;

    /// <summary>How it looks in one of its states.</summary>
    public sealed record Look(Vector2 Size, string Background, Color BackgroundColor, Color LabelColor);

    public required Look Normal { get; init; }
    public required Look Expanded { get; init; }
    public required Preferred Element { get; init; }
    public required Picture Background { get; init; }
    public Label? Label { get; init; }
    public Picture? Icon { get; init; }
    public Group? NameGroup { get; init; }

    public Switch Toggle => _toggle ??= Object.Need<Switch>();
    public bool IsSelected => Toggle.IsOn;

    public void Initialize() => SubscribeToEvents();

    public void SubscribeToEvents()
    {
        UnSubscribeToEvents();
        Toggle.Changed += OnChanged;
        _isSubscribedToEvents = true;
    }

    public void UnSubscribeToEvents()
    {
        if (_isSubscribedToEvents) Toggle.Changed -= OnChanged;
        _isSubscribedToEvents = false;
    }

    public void Select() => Toggle.IsOn = true;
    public void Deselect() => Toggle.IsOn = false;

    protected override void OnFirstFrame() => SubscribeToEvents();

    private void OnChanged(bool isOn)
    {
        if (isOn) OnSelected(); else OnDeselected();
    }

    protected virtual void OnSelected()
    {
        ShowSelectedAnimation(ChangeSeconds);
        onSelected?.Invoke(true);
    }

    protected virtual void OnDeselected()
    {
        ShowDeselectedAnimation(ChangeSeconds);
        onDeselected?.Invoke(true);
    }

    /// <summary>It grows first; its name appears at the end.</summary>
    public Sequence ShowSelectedAnimation(float duration)
    {
        var sequence = World.Tweens.Sequence(this, AnimationsId)
            .Append(Element.SizeTo(Expanded.Size, duration)).Insert(0, () => Background.Image = Expanded.Background);
        Recolour(sequence, Expanded, duration);
        return NameGroup is null ? sequence : sequence.Insert(0.75f * duration, NameGroup.FadeTo(1, 0.25f * duration));
    }

    /// <summary>The name goes first. Without one, the button keeps its size.</summary>
    public Sequence ShowDeselectedAnimation(float duration)
    {
        var sequence = World.Tweens.Sequence(this, AnimationsId);
        if (NameGroup is not null)
            sequence.Append(NameGroup.FadeTo(0, 0.25f * duration))
                .Insert(0.1f * duration, Element.SizeTo(Normal.Size, 0.9f * duration));
        Recolour(sequence, Normal, duration);
        return sequence.Insert(0.9f * duration, () => Background.Image = Normal.Background);
    }

    private void Recolour(Sequence sequence, Look look, float duration)
    {
        sequence.Insert(0, Background.ColorTo(look.BackgroundColor, duration));
        if (Label is not null) sequence.Insert(0, Label.ColorTo(look.LabelColor, duration));
        if (Icon is not null) sequence.Insert(0, Icon.ColorTo(look.LabelColor, duration));
    }
}
