using Autofac;
using Newtonsoft.Json;
using Pax.Engine;
using Torvane.UI;

namespace Torvane.Online;

/// <summary>Would ask the server whether advertisers may follow the player.</summary>
public class CallAdvertisingTrackingRequest() : CallBase("Config/AdvertisingTrackingRequest", ECallSession.None)
{
    [JsonProperty] public bool showPrevious { get; private set; }
    [JsonProperty] public bool isEnabled { get; private set; }
}

/// <summary>The consent to being followed by advertisers. There are none here: nobody is asked, and nothing is sent.</summary>
public sealed class IdfaSystem
{
    public bool AdvertisingTrackingEnabled { get; } = true;

    /// <summary>It would ask.</summary>
    public IdfaConfirmationMenu? Menu { get; set; }

    public bool ShouldShowMenu() => false;
    public void ShowMenu(bool showPrevious, Action callback) => callback();

    public void OnMenuOk() => Menu?.Hide();
}

/// <summary>Would explain what the player is asked for.</summary>
public sealed class IdfaConfirmationMenu : CorePopup, IInjected
{
    private Label _text = null!;
    private Action? _callback;

    [Inject] private readonly IdfaSystem _idfaSystem = null!;

    void IInjected.OnInjected() => _idfaSystem.Menu = this;

    public void SetText(string text) => _text.Text = text;
    public void SetCallback(Action callback) => _callback = callback;

    protected override void Compose(Layout ui) => ui.Popup(PopupPlace.Question, "", "megaphone",
        ui.Panel(_text = ui.Label("Message", TextStyle.Message)),
        ui.Button("IdfaConfirm", "UI_ACCEPT", () => _callback?.Invoke(), Tone.Green));
}

/// <summary>Complete at once.</summary>
public sealed class TaskIDFATracking : Core.Task;

public sealed class IdfaInstaller : Module
{
    protected override void Load(ContainerBuilder builder) => builder.RegisterType<IdfaSystem>().SingleInstance();
}
