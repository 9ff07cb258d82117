using Pax.Engine;
using Torvane.Online;
using Torvane.UI;

namespace Torvane.Pax.GameUi;

/// <summary>Something is on its way, and the player has to wait for it. Nothing but its caller closes it.</summary>
public sealed class LoadingPopup : PaxMenu
{
    [Inject] private readonly LoadingPopupController _controller = null!;

    public bool IsOver { get; set; }
    public override HeaderTabs Tabs => HeaderTabs.All;
    protected override bool ShouldHideMainMenuOnShow => false;
    protected override bool ShouldShowMainMenuOnHide => false;

    public override void OnCloseButtonClicked() { }

    protected override void Compose(Layout ui) => ui.Popup(PopupPlace.Question, "UI_WAITING_TITLE", "hourglass",
        ui.Panel(ui.Text("UI_WAITING_DESC", TextStyle.Message)));

    /// <summary>Only the top menu ticks: what lay over it is gone.</summary>
    protected override void TickInternal(float deltaTime)
    {
        if (IsOver) _controller.HideMenu();
    }
}

public sealed class LoadingPopupController : MenuController<LoadingPopup>
{
    [Inject] private readonly SessionGuard _session = null!;
    [Inject] private readonly SceneObject _scene = null!;

    /// <summary>
    /// The player waits for what comes back for <paramref name="ask"/>: nothing, if he went on elsewhere, or if it couldn't be asked.
    /// </summary>
    public async Task<T?> WaitFor<T>(Action<Action<T?>> ask)
    {
        await ShowMenu().Ended;
        var answer = await _session.Answer(ask, _scene.Lifetime);
        await Close().Ended;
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
