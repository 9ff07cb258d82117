using System.Numerics;
using Pax.Engine;
using Torvane.UI;

namespace Torvane.Pax.GameUi;

/// <summary>Parts of a menu that know the game.</summary>
public static class GameLayout
{
    /// <summary>
    /// The height of a line that says what can be done about what is chosen. A price, a lock and a running wait all fit in, so that
    /// nothing moves.
    /// </summary>
    public const float ActionHeight = 60;

    /// <summary>With a text above the price it is larger.</summary>
    public static BuyButton Buy(
        this Layout ui, string name, Action onClick, eCurrencyType currency = eCurrencyType.MONEY, string key = "")
    {
        var button = ui.Price<BuyButton>(name, onClick, key);
        button.SetCurrencyType(currency);
        return button;
    }

    /// <param name="videosLeft">How many more there are, for a button that counts them.</param>
    public static VideoButton Video(
        this Layout ui, string name, string context, Action onVideoWatched, string key = "UI_FREE", Label? videosLeft = null)
    {
        var button = ui.Video<VideoButton>(name, ui.Text(key, TextStyle.Button), videosLeft);
        button.Context = context;
        button.onVideoWatched = onVideoWatched;
        button.Say(key);
        return button;
    }

    public static Label VideosLeft(this Layout ui) => ui.Label("VideosLeft", TextStyle.ButtonNote);

    public static ReduceTimeVideoButton ReduceTimeVideo(this Layout ui, string name, Action onVideoWatched, Label videosLeft)
    {
        var button = ui.Video<ReduceTimeVideoButton>(name, ui.Label("Time", TextStyle.Button), videosLeft);
        button.onVideoWatched = onVideoWatched;
        return button;
    }

    /// <summary>
    /// Two buttons to wait less, by a video or for gems, whose names begin alike. Beside a `progress`, all is as high as the button that
    /// began the wait, so that nothing moves when it begins, and the progress takes that button's place: no gems lie under the hand.
    /// </summary>
    public static OroVideosGemsButton VideosAndGems(
        this Layout ui, string name, Action onFinish, Action<int> onVideoWatched, params Component[] progress)
    {
        OroVideosGemsButton pair = null!;
        var videosLeft = ui.VideosLeft();
        var video = ui.ReduceTimeVideo($"{name}VideoButton", () => pair.OnVideoWatched(), videosLeft);
        var finish = ui.Buy($"{name}Button", onFinish, eCurrencyType.GEMS, "UI_FINISH_NOW");
        var all = progress.Length == 0 ? ui.Cards(video, finish)
            : ui.Row(finish.Size(112, ActionHeight), video.Size(128, ActionHeight), ui.Column(progress).Gap(2).Share()).Gap(8);
        return pair = all.Object.Add<OroVideosGemsButton>(made =>
        {
            made.Video = video;
            made.Finish = finish;
            made.VideosLeft = videosLeft;
            made.onVideoWatched = onVideoWatched;
        });
    }

    /// <summary>What has to come first, and the way there. It looks alike wherever something waits for something else.</summary>
    public static Arrangement Missing(this Layout ui, string buttonName, Action onClick, out Label what) => ui.Row(
        ui.Icon("lock", 36), what = ui.Label("Requirement", TextStyle.Body).High(ActionHeight).Share(),
        ui.Button<SolvableButton>(buttonName, onClick, Tone.Blue, ui.Text("UI_SHOW_ME", TextStyle.Button)));

    /// <summary>A part that puts itself together, below whatever comes before it.</summary>
    public static T Part<T>(this Layout ui, Action<T>? prepare = null) where T : Component, new()
    {
        var column = ui.Column();
        column.Object.Name = typeof(T).Name;
        return column.Object.Add<T>(prepare ?? (_ => { }));
    }

    private static T Video<T>(this Layout ui, string name, Label label, Label? videosLeft) where T : VideoButton, new()
    {
        T button = null!;
        var icon = ui.Icon("video", 26);
        var content = ui.Row(icon, label).Gap(6);
        content.Align = Points.Middle;
        button = ui.Button<T>(name, () => button.Watch(), Tone.Orange, videosLeft is null ? [content] : [content, videosLeft])
            .Calm(Pointer.DearCalmSeconds);
        button.Icon = icon;
        button.Label = label;
        return button;
    }

    /// <summary>
    /// The pages of a menu, one for each tab. The first is open. One sheet of paper lies behind all of them, so that the folder doesn't
    /// show through while one page fades out and the next one fades in.
    /// </summary>
    public static TabSubMenusController Pages(this Layout ui, params (TabButton Tab, SubMenu Page)[] pages)
    {
        TabSubMenusController controller = null!;
        foreach (var (tab, _) in pages) tab.NeedsClick = true;
        var tabs = ui.Tabs(index => controller.OnSubMenuSelected(index), [.. pages.Select(page => page.Tab)]);
        var paper = ui.Panel([.. pages.Select(page => page.Page.Share())]).Pad(0, 0, 0, 0).Gap(0).Share();
        var column = ui.Column(tabs, paper).Gap(0).Share();
        return controller = column.Object.Add<TabSubMenusController>(made =>
        {
            made.Tabs = tabs;
            made.SubMenus = [.. pages.Select(page => page.Page)];
        });
    }

    /// <summary>Pages side by side, that high, with their dots below.</summary>
    public static PaginationScroll Pagination(this Layout ui, string name, float height)
    {
        var view = ui.List(name).High(height);
        view.IsHorizontal = true;
        view.IsVertical = false;
        var pages = view.Content!.Object.Get<Arrangement>()!;
        (pages.Flow, view.Content.AnchorMin, view.Content.AnchorMax, view.Content.Pivot) =
            (Flow.Row, Vector2.Zero, Vector2.UnitY, new Vector2(0, 0.5f));
        var dots = ui.Row().Gap(6).High(12);
        dots.Align = Points.Middle;
        return ui.Column(view, dots).Object.Add<PaginationScroll>(made =>
        {
            made.ScrollRect = view;
            made.Content = pages;
            made.Dots = dots;
        });
    }

    /// <summary>Paper that the page puts its parts on.</summary>
    public static T Page<T>(this Layout ui) where T : SubMenu, new()
    {
        var panel = ui.Panel(ui.PaperPaws());
        panel.Object.Name = typeof(T).Name;
        return panel.Object.Add<T>();
    }
}
