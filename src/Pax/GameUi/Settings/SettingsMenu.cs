using System.Numerics;
using Pax.Engine;
using Torvane.Core;
using Torvane.Core.Audio;
using Torvane.Online;
using Torvane.UI;

namespace Torvane.Pax.GameUi;

/// <summary>The menu with settings for music, sounds, the language and the player's account.</summary>
public sealed class SettingsMenu : PaxMenu
{
    private Switch _music = null!, _sound = null!, _signIn = null!;
    private Label _language = null!, _playerCode = null!;

    /// <summary>The row to sign in. Hidden if the server runs inside the game, since then no other device can load the practice.</summary>
    private Arrangement _account = null!;

    [Inject] private readonly SettingsMenuController _controller = null!;
    [Inject] private readonly IMusicService _musicService = null!;
    [Inject] private readonly ISoundService _soundService = null!;
    [Inject] private readonly UserModel _userModel = null!;
    [Inject] private readonly CoreServerSettings _server = null!;

    public override HeaderTabs Tabs => HeaderTabs.All;

    public override void Refresh()
    {
        _music.IsOn = !_musicService.IsMuted;
        _sound.IsOn = !_soundService.IsMuted;
        _signIn.IsOn = _controller.HasSignedIn;
        _language.Localize($"UI_{World.Texts.Language}_LANGUAGE");
        _playerCode.Text = _userModel.id_user;
    }

    protected override void PreShow()
    {
        _account.Object.ActiveSelf = !_server.IsInsideTheGame;
        Refresh();
    }

    protected override void Compose(Layout ui) => ui.Popup(PopupPlace.Middle, "UI_HUD_SETTINGS", "gear",
        ui.Panel(
            Line(ui, "music", "UI_SETTINGS_MUSIC",
                _music = ui.Switch("MusicSwitch", true, isOn => _musicService.IsMuted = !isOn)),
            Line(ui, "sound", "UI_SETTINGS_SOUND",
                _sound = ui.Switch("SoundSwitch", true, isOn => _soundService.IsMuted = !isOn)),
            Line(ui, "language", "UI_SETTINGS_LANGUAGE", ui.Row(
                Arrow(ui, "PreviousLanguageButton", -1), _language = ui.Label("Language", TextStyle.CardTitle).Size(90, 30),
                Arrow(ui, "NextLanguageButton", +1)))),
        ui.Panel(
            _account = Line(ui, "key", "UI_SETTINGS_ACCOUNT",
                _signIn = ui.Switch("SignInSwitch", false, _controller.OnSignInToggleChangeValue)),
            Line(ui, "staff", ui.Column(ui.Text("UI_SETTINGS_ID", TextStyle.RowTitle), _playerCode = ui.Label("UserId", TextStyle.Second)).Gap(0),
                ui.Button("UserIdButton", "UI_SETTINGS_COPY", _controller.CopyPlayerId).Size(110, 46)),
            Line(ui, "gift", "UI_SETTINGS_RESTORE",
                ui.Button("RestorePurchasesButton", "UI_SETTINGS_RESTORE_BUTTON", _controller.OnRestorePurchasesButtonClick).Size(110, 46)),
            Line(ui, "book", "UI_SETTINGS_HELP",
                ui.Button("SupportButton", "UI_SETTINGS_HELP_BUTTON", _controller.OnContactButtonClick).Size(110, 46)),
            ui.Label("Version", TextStyle.Caption, World.App.Version)));

    private static Arrangement Line(Layout ui, string icon, string key, Component control) =>
        Line(ui, icon, ui.Text(key, TextStyle.RowTitle), control);

    private static Arrangement Line(Layout ui, string icon, Component label, Component control) =>
        ui.Row(ui.Icon(icon, 34), label.Share(), control).High(50);

    private ButtonBase Arrow(Layout ui, string name, int step)
    {
        var arrow = ui.Icon("arrow-right", 22);
        if (step < 0) arrow.Object.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, MathF.PI);
        return ui.Button<ButtonBase>(name, () => ChangeLanguage(step), Tone.Blue, arrow).Size(48, 46);
    }

    /// <summary>Switches to the next language (+1) or the previous one (−1). The first follows the last.</summary>
    private void ChangeLanguage(int step)
    {
        var languages = World.Texts.Languages;
        var current = languages.ToList().IndexOf(World.Texts.Language);
        World.Texts.Switch(languages[(current + step + languages.Count) % languages.Count]);
        Refresh();
    }
}
