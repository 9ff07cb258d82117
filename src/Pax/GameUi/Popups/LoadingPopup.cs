using Pax.Engine;
using Torvane.Online;
using Torvane.UI;

namespace Torvane.Pax.GameUi;

/// <summary>
/// Something is on its way, and the player has to wait for it. Nothing but its caller closes it. Most answers come before anybody
/// would notice a wait: until then it only holds the clicks, and nothing flashes.
/// </summary>
public sealed class LoadingPopup : PaxMenu
{
    private const float SecondsUnseen = 0.7f;

    private Group _sight = null!;
    private bool _isSeen;

    [Inject] private readonly LoadingPopupController _controller = null!;

    public bool IsOver { get; set; }
    public override HeaderTabs Tabs => HeaderTabs.All;
    protected override bool PlaySound => false;
    protected override bool ShouldHideMainMenuOnShow => false;
    protected override bool ShouldShowMainMenuOnHide => false;

    public override void OnCloseButtonClicked() { }

    protected override void Compose(Layout ui) => _sight = ui.Popup(PopupPlace.Question, "UI_WAITING_TITLE", "hourglass",
        ui.Panel(ui.Text("UI_WAITING_DESC", TextStyle.Message))).Object.Need<Group>();

    protected override void PreShow()
    {
        World.Tweens.Kill(_sight);
        _isSeen = false;
        _sight.Alpha = 0;
    }

    protected override Motion Appear() => World.Tweens.Sequence(Object);
    protected override Motion Disappear() => _isSeen ? base.Disappear() : World.Tweens.Sequence(Object);

    /// <summary>Only the top menu ticks: whatever lay over this one is gone, and it can close.</summary>
    protected override void TickInternal(float deltaTime)
    {
        if (IsOver) _controller.HideMenu();
        else if (!_isSeen && VisibleElapsedTime >= SecondsUnseen)
        {
            _isSeen = true;
            _sight.FadeTo(1, Theme.FadeSeconds);
        }
    }
}

public sealed class LoadingPopupController(SessionGuard session, SceneObject scene) : MenuController<LoadingPopup>
{
    /// <summary>
    /// Keeps the player waiting until the answer to <paramref name="ask"/> comes, and returns it. Returns null if the player has gone on
    /// at another device, or if <paramref name="ask"/> throws. If the game's scene ends meanwhile, the wait is cancelled.
    /// </summary>
    public async Task<T?> WaitFor<T>(Action<Action<T?>> ask)
    {
        var game = scene.Lifetime;
        await ShowMenu().Ended;
        game.ThrowIfCancellationRequested();
        var answer = await session.Answer(ask, game);
        await Close().Ended;
        game.ThrowIfCancellationRequested();
        return answer;
    }

    protected override void PreShow() => menu.IsOver = false;

    /// <summary>Under another menu it stays until that one closes. Whoever asks needn't wait for it.</summary>
    public Sequence Close()
    {
        menu.IsOver = true;
        return HideMenu();
    }
}
