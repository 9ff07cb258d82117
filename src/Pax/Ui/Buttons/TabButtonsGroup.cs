using Pax.Engine;

namespace Torvane.UI;

/// <summary>Keeps exactly one of the tabs below it selected. A new choice blocks the others for a moment.</summary>
public sealed class TabButtonsGroup : Component
{
    private const float BlockedSeconds = 0.2f;
    private List<TabButton> _buttons = [];

    /// <summary>With the place of the tab in the row.</summary>
    public Action<int>? onTabSelected;

    public int SelectedTabButtonIndex { get; private set; }

    public void Initialize()
    {
        _buttons = Object.GetAllBelow<TabButton>(inactive: true);
        onTabSelected = null;
        foreach (var button in _buttons)
        {
            button.Initialize();
            button.onSelected += OnSelected;
        }
        Select(0);
    }

    public void Select(int index)
    {
        if (index >= 0 && index < _buttons.Count) _buttons[index].Select();
    }

    public int FindIndex(TabButton tab) => _buttons.IndexOf(tab);

    public void Dispose()
    {
        foreach (var button in _buttons) button.Dispose();
    }

    private void OnSelected(TabButton tab)
    {
        World.Tweens.Sequence(this)
            .Append(() =>
            {
                SetOthersInteractable(tab, false);
                foreach (var other in _buttons)
                    if (other != tab && other.IsSelected) other.Deselect();
            })
            .Interval(BlockedSeconds)
            .Append(() => SetOthersInteractable(tab, true));
        SelectedTabButtonIndex = FindIndex(tab);
        if (SelectedTabButtonIndex >= 0) onTabSelected?.Invoke(SelectedTabButtonIndex);
    }

    private void SetOthersInteractable(TabButton tab, bool isInteractable)
    {
        foreach (var other in _buttons)
            if (other != tab) other.Interactable = isInteractable;
    }
}
