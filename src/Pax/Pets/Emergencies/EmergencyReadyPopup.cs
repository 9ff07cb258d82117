using Pax.Engine;
using Torvane.UI;

namespace Torvane.Pax.Pets;

/// <summary>Announces an emergency. The emergency starts as soon as the player closes this popup.</summary>
public sealed class EmergencyReadyPopup : PaxMenu
{
    private Picture _image = null!;
    private Label _message = null!;
    private Component _availableContent = null!, _unavailableContent = null!;

    [Inject] private readonly EmergencyReadyPopupController _controller = null!;
    [Inject] private readonly UIEmergenciesAdapter _emergencies = null!;

    public void SetData(EmergencyController emergency)
    {
        Popup!.Title.Text = _emergencies.GetEmergencyName(emergency);
        _message.Text = _emergencies.GetEmergencyDesc(emergency);
        _image.Image = emergency.Model.StaticModel.popup_image;
        _availableContent.Object.ActiveSelf = emergency.CanBeDispatched;
        _unavailableContent.Object.ActiveSelf = !emergency.CanBeDispatched;
    }

    protected override void Compose(Layout ui)
    {
        var picture = ui.Row(_image = ui.Icon("", 120));
        picture.Align = Points.Middle;
        ui.Popup(PopupPlace.Middle, "", "megaphone", ui.Panel(picture, _message = ui.Label("Message", TextStyle.Message)),
            _availableContent = ui.Column(
                ui.Button("EmergencyConfirmButton", "UI_EMERGENCY_FETCH", _controller.OnConfirmButtonClicked, Tone.Green)),
            _unavailableContent = ui.Column(ui.Text("UI_EMERGENCY_NO_VAN", TextStyle.Message, UIEmergenciesAdapter.Sheet)));
    }
}

public sealed class EmergencyReadyPopupController(World world, SceneObject scene) : MenuController<EmergencyReadyPopup>
{
    private EmergencyController? _emergency;

    [Inject] private readonly EmergenciesMenuController _emergenciesMenu = null!;

    public void ShowMenu(EmergencyController emergency)
    {
        _emergency = emergency;
        menu.SetData(emergency);
        ShowMenu();
    }

    internal void OnConfirmButtonClicked()
    {
        HideMenu();
        if (_emergency is { } emergency) world.Loop.Start(() => ShowMenuOnceRunning(emergency));
    }

    /// <summary>Opens the emergencies menu after the emergency has started, since the menu would be empty before.</summary>
    private async AsyncTask ShowMenuOnceRunning(EmergencyController emergency)
    {
        await world.Loop.Until(() => emergency.State != eEmergencyState.READY, scene.Lifetime);
        if (emergency.Running) _emergenciesMenu.ShowMenu();
    }
}
