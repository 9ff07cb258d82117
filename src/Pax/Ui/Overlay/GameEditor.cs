using System.Numerics;
using Pax.Engine;

namespace torvane.gameeditor;

/// <summary>One page of the developers' overlay. It asks for its controls anew in each pass.</summary>
public interface IGameEditorMenu
{
    /// <summary>Its key, and the text of its button.</summary>
    string name { get; }

    /// <summary>One without a button is reached by <see cref="GameEditor.PushMenu"/> only.</summary>
    bool showInMenuBar { get; }

    void Enable();
    void Disable();
    void DrawEditor(GameEditorUI ui);
    void DrawGizmos();
}

/// <summary>
/// What developers see over the running game: a bar with a button for each menu, and the open menu at the left. Whoever holds
/// the button down for a second, without moving, opens and closes it.
/// </summary>
public sealed class GameEditor : Component, IFrame, ILateFrame
{
    private const float TOGGLE_PRESS_TIME = 1, MAX_PRESS_DISTANCE_SQR = 4;

    private readonly Dictionary<string, IGameEditorMenu> _menusDictionary = [];
    private readonly List<IGameEditorMenu> _menuBarMenusList = [];
    private readonly Stack<string> _menuStack = [];
    private string _currentMenuName = "";
    private float _pressTime;
    private Vector2 _startPressPosition;
    private bool _pressHandled, _isShown;
    private GameEditorUI _bar = null!, _pane = null!;

    [Inject] public GameEditorSettings settings { get; private set; } = null!;

    public bool isShown
    {
        get => _isShown;
        set
        {
            _isShown = value;
            _bar.IsShown = value;
            _pane.IsShown = value && isMenuSelected;
        }
    }

    public bool isMenuSelected => _currentMenuName != "";
    public bool isLeftPaneOpen => isMenuSelected;

    public void RegisterMenu(IGameEditorMenu menu)
    {
        if (!_menusDictionary.TryAdd(menu.name, menu)) World.Log.Error($"There are two menus {menu.name}");
        else if (menu.showInMenuBar) _menuBarMenusList.Add(menu);
    }

    public IGameEditorMenu? GetCurrentMenu() => _menusDictionary.GetValueOrDefault(_currentMenuName);

    public void PushMenu(string menuName)
    {
        if (isMenuSelected) _menuStack.Push(_currentMenuName);
        EnableMenu(menuName);
    }

    public void PopMenu()
    {
        if (_menuStack.TryPop(out var menuName)) EnableMenu(menuName);
    }

    public void GoBack() => PopMenu();

    /// <summary>The menu open until now is the only one to go back to.</summary>
    public void StartNewMenuStack(string menuName)
    {
        _menuStack.Clear();
        PushMenu(menuName);
    }

    public void ClearMenu()
    {
        _menuStack.Clear();
        EnableMenu("");
    }

    /// <summary>Whether the overlay lies there; y counts from the top.</summary>
    public bool InGameEditor(float x, float y) => isShown
        && (y < settings.menuBarHeight + settings.menuBarPadding || isMenuSelected && x < settings.menuWidth + settings.menuBarPadding);

    public void EnableMenu(string menuName)
    {
        GetCurrentMenu()?.Disable();
        _currentMenuName = menuName;
        _pane.Clear();
        isShown = _isShown;
        GetCurrentMenu()?.Enable();
    }

    public void Toggle() => isShown = !isShown;

    public void OnFrame(float seconds)
    {
        if (!World.App.IsDevelopment) return;
        if (!World.Input.IsDown)
        {
            _pressHandled = false;
            _pressTime = 0;
            return;
        }
        if (_pressTime == 0) _startPressPosition = World.Input.Position;
        _pressTime += seconds;
        if (_pressHandled || _pressTime < TOGGLE_PRESS_TIME) return;
        _pressHandled = true;
        if (Vector2.DistanceSquared(World.Input.Position, _startPressPosition) < MAX_PRESS_DISTANCE_SQR) Toggle();
    }

    public void OnLateFrame(float seconds)
    {
        if (!_isShown) return;
        settings.ScreenHeight = Object.Area!.Rect.Height;
        _bar.StartPass();
        foreach (var menu in _menuBarMenusList)
        {
            if (!_bar.Button(menu.name, settings.menuBarButtonWidth)) continue;
            if (menu.name == _currentMenuName) ClearMenu(); else StartNewMenuStack(menu.name);
        }
        _bar.EndPass();
        if (GetCurrentMenu() is not { } open) return;
        _pane.StartPass();
        try { open.DrawEditor(_pane); }
        finally { _pane.EndPass(); }
        open.DrawGizmos();
    }

    protected override void OnCreated()
    {
        var bar = Object.AddChild("MenuBar").Add<Area>();
        var pane = Object.AddChild("Menu").Add<Area>();
        bar.AnchorMin = Vector2.UnitY;
        bar.AnchorMax = Vector2.One;
        bar.Pivot = Vector2.One;
        bar.OffsetMin = new Vector2(settings.menuBarPadding, -settings.menuBarPadding - settings.menuBarHeight);
        bar.OffsetMax = new Vector2(-settings.menuBarPadding);
        pane.AnchorMin = Vector2.Zero;
        pane.AnchorMax = Vector2.UnitY;
        pane.Pivot = Vector2.UnitY;
        pane.OffsetMin = new Vector2(settings.menuBarPadding);
        pane.OffsetMax = new Vector2(settings.menuBarPadding + settings.menuWidth, -settings.menuY);
        _bar = new GameEditorUI(this, bar.Object, Flow.Row);
        _pane = new GameEditorUI(this, pane.Object, Flow.Column);
        isShown = false;
    }
}
