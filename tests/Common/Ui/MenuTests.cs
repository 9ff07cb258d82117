/*
 * Checks how a UISystem stacks, animates and closes menus, and which of them may react to input.
 * The constructor sets up a main menu and two Probe menus. Screens and the probes write their hook
 * calls into one shared list, so a test can compare the order across system and menus. Play
 * advances both the system and the world frame by frame, and TakeCalls returns and empties the
 * list between steps. The probes fade for 0.2 s, so Play(0.4) completes an animation while shorter
 * times stop in the middle of it.
 */
using System.Numerics;
using Pax.Engine;
using Torvane.UI;

namespace Pax.Tests.Ui;

public sealed class MenuTests : SceneTest
{
    private readonly List<string> _calls = [];
    private readonly Screens _ui;
    private readonly Probe _hud, _first, _second;

    public MenuTests()
    {
        _ui = Scene.Add<Screens>(ui =>
        {
            ui.InputModule = new FilteredInputModule(World);
            ui.Calls = _calls;
        });
        _hud = _ui.AddMainMenu<Probe>();
        _first = _ui.AddMenu<Probe>();
        _second = _ui.AddMenu<Probe>();
        foreach (var (menu, name) in new[] { (_hud, "hud"), (_first, "1"), (_second, "2") })
        {
            menu.Object.Name = name;
            // The probe's own list is replaced by the shared one, without which its calls couldn't
            // be ordered against those of the system.
            menu.Calls = _calls;
        }
        _ui.Initialize();
        _first.Initialize();
        _second.Initialize();
        // Drops whatever the set-up has recorded, so that the tests start with an empty list.
        _calls.Clear();
    }

    private bool IsHeld => _ui.InputModule.IsHeld;

    [Fact]
    public void Menus_call_their_methods_for_opening_and_closing_in_a_fixed_order()
    {
        _ui.ShowMainMenu(() => _calls.Add("main menu there"));
        Play(0.4);
        Assert.Equal(["hud PreShow", "hud PostShow", "hud focus", "main menu there"], TakeCalls());

        // The caller's step is appended to the returned animation and therefore runs after "did
        // open".
        _ui.ShowMenu(_first).Append(() => _calls.Add("caller"));
        // The menu is on top and input is held as soon as ShowMenu returns, but the hooks wait for
        // the next frame, as the empty list shows.
        Assert.Equal((_first, true), (_ui.Top, IsHeld));
        Assert.Empty(_calls);
        Play(0.4);
        Assert.Equal(["1 will open", "1 PreShow", "1 PostShow", "1 focus", "1 did open", "caller"], TakeCalls());
        // The first menu on the stack gets order 100 and the next one 110. The main menu gets no
        // blur call when a menu covers it.
        Assert.Equal((100, false), (_first.SortingOrder, IsHeld));

        _ui.ShowMenu(_second);
        Play(0.4);
        Assert.Equal(["1 blur", "2 will open", "2 PreShow", "2 PostShow", "2 focus", "2 did open"], TakeCalls());
        Assert.Equal((110, false), (_second.SortingOrder, _first.IsSubscribedToEvents));

        _second.OnCloseButtonClicked();
        Play(0.4);
        // The menu below regains the focus last, after the closing one has reported its end.
        Assert.Equal(["2 blur", "2 will close", "2 PreHide", "2 PostHide", "2 did close", "1 focus"], TakeCalls());
        Assert.Equal((_first, false, false), (_ui.Top, _second.Object.IsActive, IsHeld));
        Assert.Empty(Errors);
    }

    /// <summary>The animation that a refused request returns ends at once.</summary>
    [Fact]
    public void A_refused_request_to_show_or_hide_a_menu_changes_nothing()
    {
        _ui.ShowMenu(_first);
        Play(0.4);
        _ui.ShowMenu(_second);
        Play(0.4);
        _calls.Clear();
        var logged = new List<string>();
        World.Log.Line += (level, text) => logged.Add($"{level}: {text}");

        // The first menu is covered, so it can be neither shown again nor hidden. The main menu
        // can't be hidden, and the second menu is already shown.
        Motion[] refused = [_ui.ShowMenu(_first), _ui.HideMenu(_first), _ui.HideMenu(_hud), _second.Show()];
        Assert.Equal((false, true), (_ui.CanHide(_first), _ui.CanHide(_second)));
        Play(0.1);
        Assert.All(refused, motion => Assert.True(motion.IsComplete));
        Assert.Empty(_calls);
        // Cutting at " is not " compares the level and the menu's name but leaves the rest of the
        // wording free. Two of the four requests leave a log line.
        Assert.Equal(["Info: #UI# Menu 1", "Info: #UI# Menu hud"], logged.Select(line => line.Split(" is not ")[0]));
        Assert.Equal((_second, true, true, false), (_ui.Top, _second.HasFocus, _second.IsSubscribedToEvents, IsHeld));
    }

    [Fact]
    public void The_back_key_closes_the_top_menu_unless_clicks_are_locked()
    {
        _ui.ShowMenu(_first);
        // The menu is still opening and input is held, so the key has no effect.
        PressBack();
        Assert.Equal(_first, _ui.Top);
        Play(0.4);

        // While clickableObject names another button, the back key is locked too. It works again
        // once the back button itself is named.
        _ui.InputModule.clickableObject = "MakeOfferButton";
        PressBack();
        Assert.Equal(_first, _ui.Top);

        _ui.InputModule.clickableObject = InputConstants.BACK_BUTTON_NAME;
        PressBack();
        // The menu leaves the stack when it starts to close, before its animation has ended.
        Assert.Null(_ui.Top);
        Play(0.4);
        _calls.Clear();
        PressBack();
        // With no menu left to close, the key leads to the question whether to quit.
        Assert.Equal(["quit?"], TakeCalls());
    }

    [Fact]
    public void A_menu_whose_methods_throw_still_opens_and_closes()
    {
        _second.Throws = true;
        _ui.ShowMenu(_second);
        Play(0.4);
        // Although the probe throws instead of returning a fade, the menu must end up opaque,
        // focused and with input released. Otherwise one faulty menu would block the whole
        // interface.
        Assert.Equal((false, true, 1f), (IsHeld, _second.HasFocus, _second.Object.Get<Group>()!.Alpha));
        _ui.ShowMenu(_first);
        Play(0.4);
        Assert.Equal((true, 110), (_first.HasFocus, _first.SortingOrder));
        _ui.HideTopMostMenu();
        Play(0.4);
        _ui.HideTopMostMenu();
        Play(0.4);
        Assert.Equal((false, null, false), (IsHeld, _ui.Top, _second.Object.IsActive));
        // The exceptions are caught but must still be reported.
        Assert.NotEmpty(Errors);
    }

    [Fact]
    public void A_menu_is_completely_shown_or_hidden_after_its_animation_was_killed()
    {
        // The first round kills the animations before a frame has run, since Play(0) plays none.
        // The second kills them after 0.1 s, halfway through the fade.
        for (var i = 0; i < 2; i++)
        {
            _ui.ShowMenu(_first);
            Play(0.1 * i);
            // Opening is killed through the system as target and closing through the menu's
            // object. After the first kill the final state is expected at once, without another
            // frame.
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
    public void A_destroyed_menu_leaves_the_stack_even_during_its_animation()
    {
        _ui.ShowMenu(_first);
        Play(0.4);
        _ui.ShowMenu(_second);
        Play(0.1);
        // The second menu is halfway through its fade here. Its removal must also release the
        // input that its opening holds.
        _second.Object.Destroy();
        Play(0.4);
        Assert.Equal((_first, true, false), (_ui.Top, _first.HasFocus, IsHeld));
        // Starts closing the first menu, which is then destroyed one frame into that animation.
        PressBack();
        _first.Object.Destroy();
        Play(0.4);
        _calls.Clear();
        PressBack();
        Assert.Equal((null, false, "quit?"), (_ui.Top, IsHeld, Assert.Single(TakeCalls())));
    }

    [Fact]
    public void Only_the_top_menu_gets_the_focus_when_a_second_menu_opens_before_the_first_is_fully_open()
    {
        _ui.InputModule.clickableObject = "OfferButton";
        _ui.ShowMenu(_first);
        Play(0.1);
        _ui.ShowMenu(_second);
        // The first menu has now had 0.25 s and is fully shown, but the second has had just 0.15 s
        // of its 0.2 s. Neither has the focus, and input stays held.
        Play(0.15);
        Assert.Equal((true, false, false), (_first.IsVisible, _first.HasFocus, _second.HasFocus));
        Assert.True(IsHeld);
        Play(0.2);
        Assert.Equal((false, true, false), (_first.IsSubscribedToEvents, _second.IsSubscribedToEvents, IsHeld));
        // Holding input during animations must not overwrite the name of the button that was set
        // as clickable before.
        Assert.Equal("OfferButton", _ui.InputModule.clickableObject);
    }

    [Fact]
    public void A_covered_menu_that_is_raised_gets_the_focus_and_lies_above_a_menu_that_opens_in_the_same_frame()
    {
        _ui.ShowMenu(_first);
        Play(0.4);
        _ui.ShowMenu(_second);
        // The raise comes in the same frame as the opening, so the two menus swap their places and
        // their orders: the first gets 110, the second 100.
        _ui.RaiseToTop(_first);
        Play(0.4);
        Assert.Equal((_first, true, false), (_ui.Top, _first.HasFocus, _second.HasFocus));
        Assert.Equal((110, 100), (_first.SortingOrder, _second.SortingOrder));
        _ui.HideTopMostMenu();
        Play(0.4);
        Assert.Equal((_second, true, false), (_ui.Top, _second.HasFocus, IsHeld));
    }

    [Fact]
    public void Buttons_react_only_while_their_menu_is_on_top_and_not_moving()
    {
        var folder = _ui.AddMenu<Folder>();
        folder.Initialize();
        _ui.ShowMenu(folder);
        Play(0.1);
        // The menu is still moving after 0.1 s, so this click must not buy.
        Click("BuyButton");
        Assert.Equal(0, folder.Bought);
        Play(0.4);
        Click("BuyButton");
        Assert.Equal(1, folder.Bought);

        _ui.ShowMenu(_first);
        Play(0.4);
        // The folder is covered now, and clicks at the places of its buttons must do nothing.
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
        // The close button of the popup still reacts while clicks are limited to the back button,
        // unlike BuyButton.
        Click("FolderClose");
        Play(0.4);
        Assert.Equal((null, false), (_ui.Top, folder.Object.IsActive));

        void Click(string button)
        {
            // Aims at the middle of the named part and spreads press and release over two frames.
            // An unknown name ends in a null reference exception.
            var area = folder.Object.FindBelow(button)!.Area!;
            World.Input.Move(area.ToScreen(area.Rect.Center));
            World.Input.Press();
            Play(0.02);
            World.Input.Release();
            Play(0.02);
        }
    }

    [Fact]
    public void A_popup_is_hidden_as_soon_as_it_has_faded_out()
    {
        Menu[] popups = [_ui.AddMenu<Folder>(), _ui.AddMenu<LoginErrorPopup>()];
        foreach (var popup in popups) popup.Initialize();
        foreach (var popup in popups) popup.Show();
        Play(0.4);
        Assert.All(popups, popup => Assert.True(popup.IsVisible));
        foreach (var popup in popups) popup.Hide();
        // The extra 0.03 s allows one or two frames of 0.02 s after the fade, so a popup that
        // lingers longer fails.
        Play(Theme.FadeSeconds + 0.03);
        Assert.All(popups, popup => Assert.False(popup.IsVisible || popup.IsTransitioning));
    }

    [Theory]
    [InlineData(1280, 720)]
    [InlineData(540, 960)]
    public void Content_that_is_too_high_for_a_menu_scrolls_and_the_button_below_it_stays_visible(int width, int height)
    {
        World.Screen.Width = width;
        World.Screen.Height = height;
        var menu = _ui.AddMenu<LongMenu>();
        menu.Initialize();
        _ui.ShowMenu(menu);
        Play(0.4);
        Assert.True(IsWithin("AcceptButton", "Folder"));
        Assert.True(IsWithin("Folder", "Menus"));
        Assert.False(IsWithin("Last", "Body"));
        // Zero is the lower end of the scroll range, which brings the last label into view.
        menu.Object.GetAllBelow<ScrollView>()[0].Position = Vector2.Zero;
        Assert.True(IsWithin("Last", "Body"));

        bool IsWithin(string inner, string outer)
        {
            var small = World.Scenes.FindObject(inner)!.Area!.WorldCorners();
            var large = World.Scenes.FindObject(outer)!.Area!.WorldCorners();
            // Corner 0 is a lower one and corner 2 an upper one. Heights alone are compared, so a
            // part that sticks out sideways still passes.
            return small[0].Y >= large[0].Y && small[2].Y <= large[2].Y;
        }
    }

    private sealed class LongMenu : Menu
    {
        /// <summary>
        /// Forty icons come before the label, which pushes it out of the visible part. The button
        /// is passed separately from that panel and assigned to closeButton, and it has to stay in
        /// view.
        /// </summary>
        protected override void Compose(Layout ui) => ui.Popup(PopupPlace.Question, "UI_YES", "shop",
            ui.Panel([.. Enumerable.Range(0, 40).Select(_ => ui.Icon("gem", 40)), ui.Label("Last", text: "Yes")]),
            closeButton = ui.Button("AcceptButton", "UI_YES", () => { }));
    }

    /// <summary>The menu grows instead of fading in, so its animation doesn't set its opacity.</summary>
    [Fact]
    public void A_menu_with_its_own_show_animation_is_visible_during_it()
    {
        var menu = _ui.AddMenu<Growing>();
        menu.Initialize();
        _ui.ShowMenu(menu);
        // A third of the growing has passed here. The opacity must already be 1, because this
        // animation would never raise it.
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
    public void Canvases_inside_a_menu_keep_their_drawing_order_relative_to_it()
    {
        var nested = _first.Object.AddChild("Shine").Add<Canvas>();
        // Canvases that are switched off must be moved along as well.
        nested.Object.ActiveSelf = false;
        // Sets a known base order first. The nested canvas then lies 2 above it, and moving the
        // menu to 105 must take it to 107.
        _first.ChangeSortOrder("UI", 100);
        nested.Order = 102;
        _first.ChangeSortOrder("UI", 105);
        Assert.Equal((105, 107), (_first.SortingOrder, nested.Order));
    }

    private void PressBack()
    {
        // The key isn't released afterwards. The tests rely on a further Press call counting as a
        // new key press.
        World.Input.Press(Key.Escape);
        Play(0.02);
    }

    private void Play(double seconds)
    {
        // The small tolerance keeps rounding in the summed time from adding a frame: 0.1 s gives
        // five frames of 0.02 s, not six. The loop ends because World.Step moves the clock.
        for (var end = World.Clock.Time + seconds - 1e-6; World.Clock.Time < end;)
        {
            _ui.Tick(0.02f);
            World.Step(0.02f);
        }
    }

    private string[] TakeCalls()
    {
        // Copies the list before clearing it, since the system and the menus keep writing into the
        // same one.
        string[] calls = [.. _calls];
        _calls.Clear();
        return calls;
    }

    /// <summary>
    /// Records the system's notifications and replaces the question about quitting with an entry in
    /// the list. It also exposes the top menu, which the tests couldn't read otherwise.
    /// </summary>
    private sealed class Screens : UISystem
    {
        public List<string> Calls = [];
        public Menu? Top => _topMostMenu;
        protected override void OnMenuShowStarted(Menu menu) => Calls.Add($"{menu} will open");
        protected override void OnMenuShowFinished(Menu menu) => Calls.Add($"{menu} did open");
        protected override void OnMenuHideStarted(Menu menu) => Calls.Add($"{menu} will close");
        protected override void OnMenuHideFinished(Menu menu) => Calls.Add($"{menu} did close");
        protected override void ShowCloseGamePopup() => Calls.Add("quit?");
    }

    private sealed class Folder : Menu
    {
        public int Bought;
        public bool IsOn;
        protected override void Compose(Layout ui) => ui.Popup(PopupPlace.Middle, "UI_YES", "shop",
            ui.Button("BuyButton", "UI_YES", () => Bought++), ui.Switch("Switch", false, isOn => IsOn = isOn));
    }

    /// <summary>
    /// Records its hooks under its name. With Throws set, the show and hide methods throw instead
    /// of returning a fade, and a hook throws after its entry is written, so the list shows that it
    /// was reached.
    /// </summary>
    private sealed class Probe : Menu
    {
        public List<string> Calls = [];
        public bool Throws;
        protected override Sequence ShowInternal() => Throws ? throw new InvalidOperationException("Show") : _canvasGroup.FadeIn(0.2f);
        protected override Sequence HideInternal() => Throws ? throw new InvalidOperationException("Hide") : _canvasGroup.FadeOut(0.2f);
        protected override void PreShow() => Note("PreShow");
        protected override void PostShow() => Note("PostShow");
        protected override void PreHide() => Note("PreHide");
        protected override void PostHide() => Note("PostHide");
        protected override void GainFocusInternal() => Note("focus");
        protected override void LoseFocusInternal() => Note("blur");

        private void Note(string hook)
        {
            Calls.Add($"{Name} {hook}");
            if (Throws) throw new InvalidOperationException(hook);
        }
    }
}
