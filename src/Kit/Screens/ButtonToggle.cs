using System.Numerics;
using Pax.Engine;
using Torvane.Core.Audio;

namespace Torvane.UI;

/// <summary>
/// A toggle button that grows and shows its name while it is selected. <see cref="onSelected"/> and <see cref="onDeselected"/> are both called with
/// true.
/// </summary>
public class ButtonToggle : Component
{
    private const string AnimationsId = "UI";
    private const float ChangeSeconds = 0.2f;

    private Switch? _toggle;
    private bool _isSubscribedToEvents;
    private Sequence? _runningAnimation;

    public Action<bool>? onSelected;
    public Action<bool>? onDeselected;

    /// <summary>The size and colours of the button in one of its two states.</summary>
    public sealed record Look(Vector2 Size, string Background, Color BackgroundColor, Color LabelColor);

    public required Look Normal { get; init; }
    public required Look Expanded { get; init; }
    public required Preferred Element { get; init; }
    public required Picture Background { get; init; }
    public Label? Label { get; init; }
    public Picture? Icon { get; init; }
    public Group? NameGroup { get; init; }

    /// <summary>Played each time the button is selected or deselected.</summary>
    public SoundSource? AudioSource { get; init; }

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
        AudioSource?.Play();
        onSelected?.Invoke(true);
    }

    protected virtual void OnDeselected()
    {
        ShowDeselectedAnimation(ChangeSeconds);
        AudioSource?.Play();
        onDeselected?.Invoke(true);
    }

    /// <summary>Animates the change to the selected state. The name appears during the last quarter of the animation.</summary>
    /// <param name="duration">Length of the animation in seconds.</param>
    public Sequence ShowSelectedAnimation(float duration)
    {
        var sequence = CompleteRunningAndBeginAnimation()
            .Append(Element.SizeTo(Expanded.Size, duration)).Insert(0, () => Background.Image = Expanded.Background);
        Recolour(sequence, Expanded, duration);
        return NameGroup is null ? sequence : sequence.Insert(0.75f * duration, NameGroup.FadeTo(1, 0.25f * duration));
    }

    /// <summary>Animates the change to the normal state. The name disappears first. A button without a name stays large.</summary>
    /// <param name="duration">Length of the animation in seconds.</param>
    public Sequence ShowDeselectedAnimation(float duration)
    {
        var sequence = CompleteRunningAndBeginAnimation();
        if (NameGroup is not null)
            sequence.Append(NameGroup.FadeTo(0, 0.25f * duration))
                .Insert(0.1f * duration, Element.SizeTo(Normal.Size, 0.9f * duration));
        Recolour(sequence, Normal, duration);
        return sequence.Insert(0.9f * duration, () => Background.Image = Normal.Background);
    }

    /// <summary>Starts a new animation. One that is still running jumps to its end, so that it can't overwrite the new one later.</summary>
    private Sequence CompleteRunningAndBeginAnimation()
    {
        _runningAnimation?.Complete();
        _runningAnimation = World.Tweens.Sequence(this, AnimationsId);
        return _runningAnimation;
    }

    private void Recolour(Sequence sequence, Look look, float duration)
    {
        sequence.Insert(0, Background.ColorTo(look.BackgroundColor, duration));
        if (Label is not null) sequence.Insert(0, Label.ColorTo(look.LabelColor, duration));
        if (Icon is not null) sequence.Insert(0, Icon.ColorTo(look.LabelColor, duration));
    }
}

public static class ToggleLayout
{
    /// <summary>Creates a toggle button with an icon and a name. The name is hidden until the button is selected.</summary>
    /// <param name="name">Name of the scene object.</param>
    /// <param name="key">Key of the text that the player sees as the button's name.</param>
    public static ButtonToggle Toggle(this Layout ui, string name, string icon, string key, Action<bool> onSelect)
    {
        var image = ui.Icon(icon, 34);
        var label = ui.Text(key, TextStyle.Button).Size(84, 30);
        var group = label.Object.Add<Group>(names => names.Alpha = 0);
        var row = ui.Row(image, label).Gap(6).Pad(11, 8, 0, 2).Size(56, 52).Object;
        row.Name = name;
        row.Area!.Clips = true;
        var background = row.Dress("hud-button");
        row.Add<Switch>();
        var toggle = row.Add(new ButtonToggle
        {
            Normal = new ButtonToggle.Look(new Vector2(56, 52), "hud-button", Color.White, Color.White),
            Expanded = new ButtonToggle.Look(new Vector2(146, 52), "button-orange", Color.White, Color.White),
            Element = row.Need<Preferred>(),
            Background = background,
            Label = label,
            Icon = image,
            NameGroup = group,
            AudioSource = row.Add<SoundSource>(sound => sound.Clip = row.World.Sound.Find(Sounds.Click)),
        });
        toggle.Initialize();
        toggle.onSelected += onSelect;
        return toggle;
    }
}
