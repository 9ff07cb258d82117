using Pax.Engine;

namespace Torvane.UI;

/// <summary>One of a row of which exactly one is selected. It has an area for each of its states.</summary>
public class TabButton : ButtonBase
{
    private const float ChangeSeconds = 0.2f;
    private Sequence? _sequence;

    public Action<TabButton>? onSelected;
    public Action<TabButton>? onDeselected;

    public Group? SelectedArea { get; set; }
    public Group? NonSelectedArea { get; set; }
    public Group? ResizableArea { get; set; }
    public float SelectedWidth { get; set; }
    public float NonSelectedWidth { get; set; }

    /// <summary>When false, the tab also opens if the finger leaves it or begins to drag.</summary>
    public bool NeedsClick { get; set; }

    internal TabButtonsGroup? Group { get; set; }
    public bool IsSelected { get; private set; }

    /// <summary>For a tab that tells more than its name.</summary>
    public string Text
    {
        set
        {
            foreach (var label in Object.GetAllBelow<Label>(inactive: true)) label.Text = value;
        }
    }
    public bool IsTransitioning { get; private set; }

    public void Select()
    {
        IsSelected = true;
        ShowState(SelectedArea, NonSelectedArea, NonSelectedWidth, SelectedWidth);
        onSelected?.Invoke(this);
    }

    public void Deselect()
    {
        IsSelected = false;
        ShowState(NonSelectedArea, SelectedArea, SelectedWidth, NonSelectedWidth);
        onDeselected?.Invoke(this);
    }

    internal void ShowInstantly(bool isSelected)
    {
        IsSelected = isSelected;
        if (isSelected) ShowState(SelectedArea, NonSelectedArea, NonSelectedWidth, SelectedWidth);
        else ShowState(NonSelectedArea, SelectedArea, SelectedWidth, NonSelectedWidth);
        _sequence!.Complete();
    }

    protected override void OnClickDetected()
    {
        if (IsTransitioning || !Interactable || IsSelected || Group?.IsBlocked == true || NeedsClick && !IsClick) return;
        Select();
        base.OnClickDetected();
    }

    protected override void InitializeInternal()
    {
        onSelected = null;
        onDeselected = null;
        IsSelected = false;
    }

    protected override void DisposeInternal()
    {
        onSelected = null;
        onDeselected = null;
    }

    private void ShowState(Group? shown, Group? hidden, float startWidth, float finalWidth)
    {
        _sequence?.Complete();
        _sequence = World.Tweens.Sequence(this).Append(() => IsTransitioning = true);
        Join(shown?.FadeIn(ChangeSeconds));
        Join(hidden?.FadeOut(ChangeSeconds));
        Join(ResizableArea?.Object.Get<Preferred>() is null
            ? ResizableArea?.ResizeHorizontal(startWidth, finalWidth, ChangeSeconds)
            : ResizableArea.ResizeHorizontalLayout(startWidth, finalWidth, ChangeSeconds));
        _sequence.Append(() => IsTransitioning = false);

        void Join(Sequence? part)
        {
            if (part is not null) _sequence.Join(part);
        }
    }
}
