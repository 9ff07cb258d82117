using System.Numerics;
using Pax.Engine;

namespace Torvane.UI;

public static class UIConstants
{
    /// <summary>The layer of every menu on the stack.</summary>
    public const string UI_SORT_ORDER_LAYER = "UI";
}

/// <summary>
/// The root of a scene's interface: the main menu, which is always there, and over it a stack of other menus. The stack
/// changes when a show or hide is asked for; focus and order follow in its sequence, on later frames. Until then nothing can
/// be clicked.
/// </summary>
public class UISystem : Component
{
    /// <summary>Between two menus there is room for what one of them puts over itself.</summary>
    private const int MenusInitialSortOrder = 100, MenusSortOrderStep = 10;

    protected Area _uiContainer = null!;
    protected Area _menusContainer = null!;
    protected Area _topBarRect = null!;
    protected Menu? _mainMenu;
    protected readonly Stack<Menu> _menusStack = new();
    protected Menu? _topMostMenu;
    private readonly List<Menu> _menus = [];

    [Inject] public FilteredInputModule InputModule { get; set; } = null!;

    public Menu? CurrentMenuInStack => _topMostMenu;

    /// <summary>When the last menu was closed.</summary>
    public double BackInCityAt { get; private set; } = double.NegativeInfinity;

    /// <summary>More than a twentieth of the height can't be used.</summary>
    public bool HasNotch => World.Screen.Height - World.Screen.SafeArea.Height > 0.05f * World.Screen.Height;

    /// <summary>Made hidden. It is initialised and disposed together with the interface.</summary>
    public T AddMenu<T>() where T : Menu, new()
    {
        var menu = Menu.Make<T>(_menusContainer.Object);
        _menus.Add(menu);
        return menu;
    }

    public T AddMainMenu<T>() where T : Menu, new()
    {
        var menu = AddMenu<T>();
        _mainMenu = menu;
        return menu;
    }

    public void Initialize()
    {
        AdjustForNotch();
        InitializeInternal();
        ForEachMenu(static menu => menu.Initialize());
        _mainMenu?.HideInstantly();
    }

    public void Dispose()
    {
        World.Tweens.Kill(this);
        DisposeInternal();
        ForEachMenu(static menu => menu.Dispose());
        _menusStack.Clear();
        _topMostMenu = null;
    }

    /// <summary>One that fails keeps no other from its turn.</summary>
    private void ForEachMenu(Action<Menu> step)
    {
        foreach (var menu in _menus)
        {
            try { step(menu); }
            catch (Exception exception) { World.Log.Error(exception, menu.Name); }
        }
    }

    public void Tick(float deltaTime)
    {
        while (_topMostMenu is { } top && !top.Exists()) Lose(top);
        var mayGoBack = !InputModule.isFilterEnabled || InputModule.clickableObject == InputConstants.BACK_BUTTON_NAME;
        if (mayGoBack && !InputModule.IsHeld && World.Input.WasPressed(Key.Escape))
        {
            if (Field is { } typed) typed.Cancel();
            else if (_topMostMenu is null) ShowCloseGamePopup();
            else _topMostMenu.OnAndroidBackButtonClicked();
        }
        Tick(_mainMenu, deltaTime);
        Tick(_topMostMenu, deltaTime);
        TickInternal(deltaTime);
    }

    /// <summary>Where the player is typing.</summary>
    private TextField? Field => _topMostMenu?.Object.GetAllBelow<TextField>().FirstOrDefault(line => line.IsEditing);

    /// <summary>Nobody can hide a menu that was destroyed, so it would keep its place for ever.</summary>
    private void Lose(Menu menu)
    {
        Pop();
        OnMenuHideStarted(menu);
        OnMenuHideFinished(menu);
        FocusOnTop();
    }

    private void Pop()
    {
        _menusStack.Pop();
        _topMostMenu = _menusStack.TryPeek(out var below) ? below : null;
        if (_topMostMenu is null) BackInCityAt = World.Clock.Time;
    }

    /// <summary>One that fails in each frame keeps no other from its turn.</summary>
    private void Tick(Menu? menu, float deltaTime)
    {
        try { menu?.Tick(deltaTime); }
        catch (Exception exception) { World.Log.ErrorOnce(exception, $"{menu}"); }
    }

    /// <summary>Puts a menu on top of all others. The caller may go on building the sequence, or wait for its end.</summary>
    public Sequence ShowMenu(Menu menu)
    {
        var sequence = World.Tweens.Sequence(this);
        if (_menusStack.Contains(menu) || menu.IsVisible || menu.IsTransitioning)
            return sequence.Append(() =>
                Debug.Log($"#UI# Menu {menu} is on its way, or shown already. It can't be shown again."));

        var sortOrder = MenusInitialSortOrder + _menusStack.Count * MenusSortOrderStep;
        _menusStack.Push(menu);
        _topMostMenu = menu;
        menu.onCloseButtonClicked += OnMenuCloseButtonClicked;
        Debug.Log($"#UI# Added menu {menu} into the menus stack.");
        InputModule.Hold();
        return sequence.Around(this, menu.Show(),
            [
                FocusOnTop, () => menu.Object.ActiveSelf = true,
                () => menu.ChangeSortOrder(UIConstants.UI_SORT_ORDER_LAYER, sortOrder), () => OnMenuShowStarted(menu),
            ],
            [FocusOnTop, InputModule.Release, () => OnMenuShowFinished(menu)]);
    }

    /// <summary>Only the top menu can be hidden, and not while it moves; whoever closes a menu asks first.</summary>
    public bool CanHide(Menu menu) => menu == _topMostMenu && !menu.IsTransitioning;

    public Sequence HideMenu(Menu menu)
    {
        var sequence = World.Tweens.Sequence(this);
        if (!CanHide(menu))
        {
            var reason = !_menusStack.Contains(menu) ? "is not on the menus stack. Ignoring the hide command."
                : menu.IsTransitioning ? "is transitioning. Ignoring hide command to avoid breaking the animations."
                : "is not the top most menu. Ignoring hide command. You should close menus in order from top to bottom.";
            return sequence.Append(() => World.Log.Info($"#UI# Menu {menu} {reason}"));
        }

        Pop();
        menu.onCloseButtonClicked -= OnMenuCloseButtonClicked;
        Debug.Log($"#UI# Removed menu {menu} from the menus stack");
        InputModule.Hold();
        return sequence.Around(this, menu.Hide(), [menu.LoseFocus, () => OnMenuHideStarted(menu)],
            [() => OnMenuHideFinished(menu), () => menu.Object.ActiveSelf = false, InputModule.Release, FocusOnTop]);
    }

    /// <summary>Gives the focus to the top menu alone, once that stands still.</summary>
    private void FocusOnTop()
    {
        foreach (var menu in _menusStack.ToArray())
            if (menu.HasFocus && menu != _topMostMenu) menu.LoseFocus();
        if (_topMostMenu is { HasFocus: false, IsVisible: true, IsTransitioning: false }) _topMostMenu.GainFocus();
    }

    public void HideTopMostMenu()
    {
        if (_topMostMenu is not null) HideMenu(_topMostMenu);
    }

    public async Task HideTopMostMenuAsync()
    {
        if (_topMostMenu is null) return;
        var hiding = HideMenu(_topMostMenu);
        while (hiding.IsActive) await World.Loop.Seconds(0.1, Object.Lifetime);
    }

    public void ShowMainMenu(Action? onFinished = null)
    {
        if (_mainMenu is null or { IsVisible: true })
        {
            onFinished?.Invoke();
            return;
        }
        _mainMenu.Show().Append(_mainMenu.GainFocus).OnComplete(() => onFinished?.Invoke());
    }

    public void HideMainMenu(Action? onFinished = null)
    {
        _mainMenu?.LoseFocus();
        _mainMenu?.Hide().OnComplete(() => onFinished?.Invoke());
    }

    public void OnMenuCloseButtonClicked(Menu menu)
    {
        if (menu == _topMostMenu) HideTopMostMenu();
        else World.Log.Info($"#UI# Menu {menu} wants to be closed, but is not at the top. Ignoring it.");
    }

    /// <summary>
    /// Without a notch the header moves up into its room, and the menus grow by the same height. They hang in the whole
    /// container, so that they follow the size of the window.
    /// </summary>
    protected virtual void AdjustForNotch() => PlaceBars(HasNotch ? 0 : Theme.NotchRoom, HasNotch ? 0 : Theme.NotchRoom / 2);

    protected void PlaceBars(float headerOffset, float menusOffset)
    {
        _topBarRect.AnchoredPosition = new Vector2(0, headerOffset);
        _menusContainer.AnchoredPosition = new Vector2(0, menusOffset);
        _menusContainer.SizeDelta = _menusContainer.SizeDelta with { Y = headerOffset };
    }

    protected override void OnCreated()
    {
        Object.Need<Canvas>();
        Object.Need<iPadCanvasScaler>();
        _uiContainer = Object.Need<Area>();
        _menusContainer = Container("Menus");
        _topBarRect = Container("Header");

        Area Container(string name) => Object.AddChild(name).Add<Area>().Fill();
    }

    protected virtual void InitializeInternal() { }
    protected virtual void DisposeInternal() { }
    protected virtual void TickInternal(float deltaTime) { }
    protected virtual void OnMenuShowStarted(Menu menu) { }
    protected virtual void OnMenuShowFinished(Menu menu) { }
    protected virtual void OnMenuHideStarted(Menu menu) { }
    protected virtual void OnMenuHideFinished(Menu menu) { }

    /// <summary>Called for each press of a button that a <see cref="Layout"/> has made.</summary>
    internal virtual void OnButtonClicked(ButtonBase button) { }

    /// <summary>The back key while no menu is on the stack.</summary>
    protected virtual void ShowCloseGamePopup() { }
}
