using System.Numerics;
using Pax.Engine;
using Torvane.UI;

namespace Pax.Tests.Ui;

public sealed class MenuTests : SceneTest
{
    private readonly List<string> _seen = [];
    private readonly Screens _ui;
    private readonly Probe _hud, _first, _second;

    public MenuTests()
    {
        _ui = Scene.Add<Screens>(ui =>
        {
            ui.InputModule = new FilteredInputModule(World);
            ui.Seen = _seen;
        });
        _hud = _ui.AddMainMenu<Probe>();
        _first = _ui.AddMenu<Probe>();
        _second = _ui.AddMenu<Probe>();
        foreach (var (menu, name) in new[] { (_hud, "hud"), (_first, "1"), (_second, "2") })
            (menu.Object.Name, menu.Seen) = (name, _seen);
        _ui.Initialize();
        _first.Initialize();
        _second.Initialize();
        _seen.Clear();
    }

    private bool IsHeld => _ui.InputModule.IsHeld;

    [Fact]
    public void Menus_stack_and_close_in_the_order_of_their_hooks()
    {
        _ui.ShowMainMenu(() => _seen.Add("main menu there"));
        Play(0.4);
        Assert.Equal(["hud PreShow", "hud PostShow", "hud focus", "main menu there"], Taken());

        _ui.ShowMenu(_first).Append(() => _seen.Add("caller"));
        Assert.Equal((_first, true), (_ui.Top, IsHeld));
        Assert.Empty(_seen);
        Play(0.4);
        Assert.Equal(["1 will open", "1 PreShow", "1 PostShow", "1 focus", "1 did open", "caller"], Taken());
        Assert.Equal((100, false), (_first.SortingOrder, IsHeld));

        _ui.ShowMenu(_second);
        Play(0.4);
        Assert.Equal(["1 blur", "2 will open", "2 PreShow", "2 PostShow", "2 focus", "2 did open"], Taken());
        Assert.Equal((110, false), (_second.SortingOrder, _first.IsSubscribedToEvents));

        _second.OnCloseButtonClicked();
        Play(0.4);
        Assert.Equal(["2 blur", "2 will close", "2 PreHide", "2 PostHide", "2 did close", "1 focus"], Taken());
        Assert.Equal((_first, false, false), (_ui.Top, _second.Object.IsActive, IsHeld));
        Assert.Empty(Errors);
    }

    [Fact]
    public void What_is_refused_changes_nothing_and_still_ends()
    {
        _ui.ShowMenu(_first);
        Play(0.4);
        _ui.ShowMenu(_second);
        Play(0.4);
        _seen.Clear();
        var told = new List<string>();
        World.Log.Line += (level, text) => told.Add($"{level}: {text}");

        Motion[] refused = [_ui.ShowMenu(_first), _ui.HideMenu(_first), _ui.HideMenu(_hud), _second.Show()];
        Assert.Equal((false, true), (_ui.CanHide(_first), _ui.CanHide(_second)));
        Play(0.1);
        Assert.All(refused, motion => Assert.True(motion.IsComplete));
        Assert.Empty(_seen);
        Assert.Equal(["Info: #UI# Menu 1", "Info: #UI# Menu hud"], told.Select(line => line.Split(" is not ")[0]));
        Assert.Equal((_second, true, true, false), (_ui.Top, _second.HasFocus, _second.IsSubscribedToEvents, IsHeld));
    }

    [Fact]
    public void The_back_key_closes_the_top_menu_but_not_while_clicks_are_held()
    {
        _ui.ShowMenu(_first);
        PressBack();
        Assert.Equal(_first, _ui.Top);
        Play(0.4);

        _ui.InputModule.clickableObject = "MakeOfferButton";
        PressBack();
        Assert.Equal(_first, _ui.Top);

        _ui.InputModule.clickableObject = InputConstants.BACK_BUTTON_NAME;
        PressBack();
        Assert.Null(_ui.Top);
        Play(0.4);
        _seen.Clear();
        PressBack();
        Assert.Equal(["quit?"], Taken());
    }

    [Fact]
    public void Whatever_breaks_in_a_menu_it_opens_and_closes()
    {
        _second.Breaks = true;
        _ui.ShowMenu(_second);
        Play(0.4);
        Assert.Equal((false, true, 1f), (IsHeld, _second.HasFocus, _second.Object.Get<Group>()!.Alpha));
        _ui.ShowMenu(_first);
        Play(0.4);
        Assert.Equal((true, 110), (_first.HasFocus, _first.SortingOrder));
        _ui.HideTopMostMenu();
        Play(0.4);
        _ui.HideTopMostMenu();
        Play(0.4);
        Assert.Equal((false, null, false), (IsHeld, _ui.Top, _second.Object.IsActive));
        Assert.NotEmpty(Errors);
    }

    [Fact]
    public void A_motion_that_is_killed_leaves_a_menu_shown_or_hidden()
    {
        for (var i = 0; i < 2; i++)
        {
            _ui.ShowMenu(_first);
            Play(0.1 * i);
            World.Tweens.Kill(_ui);
            Assert.Equal((false, true, true, 1f), (IsHeld, _first.HasFocus, _first.Object.IsActive, _first.Object.Get<Group>()!.Alpha));
            _ui.HideMenu(_first);
            Play(0.1 * i);
            World.Tweens.Kill(_first.Object);
            Play(0.4);
            Assert.Equal((false, false, false), (IsHeld, _first.IsVisible, _first.Object.IsActive));
        }
    }

    [Fact]
    public void A_menu_that_is_destroyed_leaves_the_stack_even_while_it_moves()
    {
        _ui.ShowMenu(_first);
        Play(0.4);
        _ui.ShowMenu(_second);
        Play(0.1);
        _second.Object.Destroy();
        Play(0.4);
        Assert.Equal((_first, true, false), (_ui.Top, _first.HasFocus, IsHeld));
        PressBack();
        _first.Object.Destroy();
        Play(0.4);
        _seen.Clear();
        PressBack();
        Assert.Equal((null, false, "quit?"), (_ui.Top, IsHeld, Assert.Single(Taken())));
    }

    [Fact]
    public void Of_two_menus_that_move_at_once_only_the_top_one_listens()
    {
        _ui.InputModule.clickableObject = "OfferButton";
        _ui.ShowMenu(_first);
        Play(0.1);
        _ui.ShowMenu(_second);
        Play(0.15);
        Assert.Equal((true, false, false), (_first.IsVisible, _first.HasFocus, _second.HasFocus));
        Assert.True(IsHeld);
        Play(0.2);
        Assert.Equal((false, true, false), (_first.IsSubscribedToEvents, _second.IsSubscribedToEvents, IsHeld));
        Assert.Equal("OfferButton", _ui.InputModule.clickableObject);
    }

    [Fact]
    public void Buttons_hear_only_while_their_menu_stands_still_on_top()
    {
        var folder = _ui.AddMenu<Folder>();
        folder.Initialize();
        _ui.ShowMenu(folder);
        Play(0.1);
        Click("BuyButton");
        Assert.Equal(0, folder.Bought);
        Play(0.4);
        Click("BuyButton");
        Assert.Equal(1, folder.Bought);

        _ui.ShowMenu(_first);
        Play(0.4);
        Click("BuyButton");
        Click("Switch");
        Assert.Equal((1, false), (folder.Bought, folder.IsOn));
        _ui.HideTopMostMenu();
        Play(0.4);
        Click("Switch");
        Assert.True(folder.IsOn);

        _ui.InputModule.clickableObject = InputConstants.BACK_BUTTON_NAME;
        Click("BuyButton");
        Assert.Equal(1, folder.Bought);
        Click("FolderClose");
        Play(0.4);
        Assert.Equal((null, false), (_ui.Top, folder.Object.IsActive));

        void Click(string button)
        {
            var area = folder.Object.FindBelow(button)!.Area!;
            World.Input.Move(area.ToScreen(area.Rect.Center));
            World.Input.Press();
            Play(0.02);
            World.Input.Release();
            Play(0.02);
        }
    }

    [Fact]
    public void A_popup_moves_while_it_fades_and_is_gone_with_it()
    {
        Menu[] popups = [_ui.AddMenu<Folder>(), _ui.AddMenu<LoginErrorPopup>()];
        foreach (var popup in popups) popup.Initialize();
        foreach (var popup in popups) popup.Show();
        Play(0.4);
        Assert.All(popups, popup => Assert.True(popup.IsVisible));
        foreach (var popup in popups) popup.Hide();
        Play(Theme.FadeSeconds + 0.03);
        Assert.All(popups, popup => Assert.False(popup.IsVisible || popup.IsTransitioning));
    }

    [Theory]
    [InlineData(1280, 720)]
    [InlineData(540, 960)]
    public void What_is_too_much_for_a_folder_scrolls_and_its_button_stays(int width, int height)
    {
        World.Screen.Width = width;
        World.Screen.Height = height;
        var menu = _ui.AddMenu<Full>();
        menu.Initialize();
        _ui.ShowMenu(menu);
        Play(0.4);
        Assert.True(IsWithin("AcceptButton", "Folder"));
        Assert.True(IsWithin("Folder", "Menus"));
        Assert.False(IsWithin("Last", "Body"));
        menu.Object.GetAllBelow<ScrollView>()[0].Position = Vector2.Zero;
        Assert.True(IsWithin("Last", "Body"));

        bool IsWithin(string inner, string outer)
        {
            var small = World.Scenes.FindObject(inner)!.Area!.WorldCorners();
            var large = World.Scenes.FindObject(outer)!.Area!.WorldCorners();
            return small[0].Y >= large[0].Y && small[2].Y <= large[2].Y;
        }
    }

    private sealed class Full : Menu
    {
        protected override void Compose(Layout ui) => ui.Popup(PopupPlace.Question, "UI_YES", "shop",
            ui.Panel([.. Enumerable.Range(0, 40).Select(_ => ui.Icon("gem", 40)), ui.Label("Last", text: "Yes")]),
            closeButton = ui.Button("AcceptButton", "UI_YES", () => { }));
    }

    /// <summary>It may grow, or roll in, and need not fade.</summary>
    [Fact]
    public void A_menu_that_comes_in_its_own_way_is_seen()
    {
        var menu = _ui.AddMenu<Growing>();
        menu.Initialize();
        _ui.ShowMenu(menu);
        Play(0.1);
        Assert.Equal((true, 1f), (menu.Object.IsActive, menu.Object.Get<Group>()!.Alpha));
        Play(0.4);
        Assert.True(menu.HasFocus);
    }

    private sealed class Growing : Menu
    {
        protected override Sequence ShowInternal() => World.Tweens.Sequence(Object).Append(Object.ScaleTo(1, 0.3f));
    }

    [Fact]
    public void What_lies_inside_a_menu_keeps_its_distance_in_order()
    {
        var nested = _first.Object.AddChild("Shine").Add<Canvas>();
        nested.Object.ActiveSelf = false;
        _first.ChangeSortOrder("UI", 100);
        nested.Order = 102;
        _first.ChangeSortOrder("UI", 105);
        Assert.Equal((105, 107), (_first.SortingOrder, nested.Order));
    }

    private void PressBack()
    {
        World.Input.Press(Key.Escape);
        Play(0.02);
    }

    private void Play(double seconds)
    {
        for (var end = World.Clock.Time + seconds - 1e-6; World.Clock.Time < end;)
        {
            _ui.Tick(0.02f);
            World.Step(0.02f);
        }
    }

    private string[] Taken()
    {
        string[] seen = [.. _seen];
        _seen.Clear();
        return seen;
    }

    private sealed class Screens : UISystem
    {
        public List<string> Seen = [];
        public Menu? Top => _topMostMenu;
        protected override void OnMenuShowStarted(Menu menu) => Seen.Add($"{menu} will open");
        protected override void OnMenuShowFinished(Menu menu) => Seen.Add($"{menu} did open");
        protected override void OnMenuHideStarted(Menu menu) => Seen.Add($"{menu} will close");
        protected override void OnMenuHideFinished(Menu menu) => Seen.Add($"{menu} did close");
        protected override void ShowCloseGamePopup() => Seen.Add("quit?");
    }

    private sealed class Folder : Menu
    {
        public int Bought;
        public bool IsOn;
        protected override void Compose(Layout ui) => ui.Popup(PopupPlace.Middle, "UI_YES", "shop",
            ui.Button("BuyButton", "UI_YES", () => Bought++), ui.Switch("Switch", false, isOn => IsOn = isOn));
    }

    private sealed class Probe : Menu
    {
        public List<string> Seen = [];
        public bool Breaks;
        protected override Sequence ShowInternal() => Breaks ? throw new InvalidOperationException("Show") : _canvasGroup.FadeIn(0.2f);
        protected override Sequence HideInternal() => Breaks ? throw new InvalidOperationException("Hide") : _canvasGroup.FadeOut(0.2f);
        protected override void PreShow() => Note("PreShow");
        protected override void PostShow() => Note("PostShow");
        protected override void PreHide() => Note("PreHide");
        protected override void PostHide() => Note("PostHide");
        protected override void GainFocusInternal() => Note("focus");
        protected override void LoseFocusInternal() => Note("blur");

        private void Note(string hook)
        {
            Seen.Add($"{Name} {hook}");
            if (Breaks) throw new InvalidOperationException(hook);
        }
    }
}
