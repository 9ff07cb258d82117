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

    /// <summary>Without a word to anybody.</summary>
    public void SelectInstantly(int index)
    {
        if (index < 0 || index >= _buttons.Count) return;
        SelectedTabButtonIndex = index;
        for (var i = 0; i < _buttons.Count; i++) _buttons[i].ShowInstantly(i == index);
    }

    public int FindIndex(TabButton tab) => _buttons.IndexOf(tab);

    public void Dispose()
    {
        foreach (var button in _buttons) button.Dispose();
    }

    private void OnSelected(TabButton tab)
    {
        World.Tweens.Sequence(this)
            .Append(CloseOthers)
            .Interval(BlockedSeconds)
            .Append(() => _buttons.ForEach(button => button.Interactable = true));
        SelectedTabButtonIndex = FindIndex(tab);
        if (SelectedTabButtonIndex >= 0) onTabSelected?.Invoke(SelectedTabButtonIndex);
    }

    /// <summary>Others than the one selected by now: a second choice may have followed within the same frame.</summary>
    private void CloseOthers()
    {
        for (var i = 0; i < _buttons.Count; i++)
        {
            if (i == SelectedTabButtonIndex) continue;
            _buttons[i].Interactable = false;
            if (_buttons[i].IsSelected) _buttons[i].Deselect();
        }
    }
}
