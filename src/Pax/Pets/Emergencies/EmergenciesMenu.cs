using Pax.Engine;
using Torvane.UI;

namespace Torvane.Pax.Pets;

/// <summary>Menu of the current emergency: its progress, the time left and its rewards, which the player collects here at the end.</summary>
public sealed class EmergenciesMenu : PaxMenu
{
    private Label _description = null!;
    private EmergenciesProgressWidget _progress = null!;
    private EmergenciesRewardContainerWidget _rewards = null!;
    private MiradorInfoWidget _info = null!;

    [Inject] private readonly EmergenciesSystem _emergencies = null!;
    [Inject] private readonly UIEmergenciesAdapter _adapter = null!;
    [Inject] private readonly EmergenciesMenuController _controller = null!;

    public override void Refresh()
    {
        if (_emergencies.CurrentEmergency is not { } emergency) return;
        _progress.Refresh(emergency);
        _rewards.Refresh(emergency);
    }

    protected override void Compose(Layout ui)
    {
        ui.Popup(PopupPlace.Middle, "", "bus", ui.Panel(
                _description = ui.Label("Description", TextStyle.Message), _progress = ui.Part<EmergenciesProgressWidget>()),
            _rewards = ui.Part<EmergenciesRewardContainerWidget>(rewards =>
            {
                rewards.OnCollect = _controller.OnCollectButtonClicked;
                rewards.OnExplain = (text, reward) => _info.Toggle(text, reward);
            }));
        _info = ui.Info();
    }

    protected override void InitializeInternal() => _info.Initialize();
    protected override void DisposeInternal() => _info.Dispose();

    protected override void PreShow()
    {
        if (_emergencies.CurrentEmergency is not { } emergency) return;
        Popup!.Title.Text = _adapter.GetEmergencyName(emergency);
        _description.Text = _adapter.GetEmergencyDesc(emergency);
        _progress.SetData(emergency);
        _rewards.SetData(emergency);
        Refresh();
    }

    protected override void PreHide() => _info.Hide();

    protected override void TickInternal(float deltaTime)
    {
        _info.Tick(deltaTime);
        if (_emergencies.CurrentEmergency is not { } emergency) return;
        _progress.Tick(emergency);
        _rewards.Refresh(emergency);
    }
}

public sealed class EmergenciesMenuController : MenuController<EmergenciesMenu>
{
    [Inject] private readonly EmergenciesSystem _emergencies = null!;

    public void TryRefresh()
    {
        if (menu.IsVisible) menu.Refresh();
    }

    internal void OnCollectButtonClicked()
    {
        HideMenu();
        _emergencies.CurrentEmergency?.CollectRewards();
    }
}
