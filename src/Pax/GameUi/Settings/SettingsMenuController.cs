using Pax.Engine;
using Torvane.Core;
using Torvane.Online;

namespace Torvane.Pax.GameUi;

/// <summary>Ties the player's account here to the one that he has with the platform, so that another device finds it.</summary>
public sealed class SettingsMenuController : MenuController<SettingsMenu>
{
    [Inject] private readonly World _world = null!;
    [Inject] private readonly UserModel _userModel = null!;
    [Inject] private readonly CallFactory _callFactory = null!;
    [Inject] private readonly RestartManager _restartManager = null!;
    [Inject] private readonly IAuthenticationSystem _authenticationSystem = null!;
    [Inject] private readonly GenericPopupController _message = null!;
    [Inject] private readonly LoadingPopupController _loading = null!;

    [Inject] private readonly AchievementsMenuController _achievements = null!;
    [Inject] private readonly IHelpSystem _helpSystem = null!;
    [Inject] private readonly PaidOrders _paidOrders = null!;

    public bool HasSignedIn => _world.Preferences.GetInt("HasBeenAuthenticated") != 0;

    public void CopyPlayerId()
    {
        _world.App.CopyText(_userModel.id_user);
        Tell("UI_USER_ID_COPIED_TITLE", "UI_USER_ID_COPIED_DESC");
    }

    public void OnRestorePurchasesButtonClick() => _paidOrders.BringHelpersBack();

    public void OnContactButtonClick() => _helpSystem.ShowFAQS();

    public void OnSignInToggleChangeValue(bool isOn)
    {
        if (isOn == HasSignedIn) return;
        if (isOn) SignIn();
        else
        {
            _world.Log.Info("#SAVEPROGRESS# Loging off...");
            _authenticationSystem.SignOff();
            _uiSystem.MainMenu.Refresh();
        }
    }

    /// <summary>What the player has achieved. Who isn't signed in does that first.</summary>
    public void OpenAccount()
    {
        if (_authenticationSystem.IsAuthenticated() && HasSignedIn) _achievements.ShowMenu();
        else SignIn(() => _achievements.ShowMenu());
    }

    /// <param name="whenKnown">In place of the news that the accounts are tied already.</param>
    public void SignIn(Action? whenKnown = null)
    {
        _world.Log.Info("#SAVEPROGRESS# Authenticating...");
        _loading.ShowMenu().OnComplete(() => _authenticationSystem.Authenticate(_ => CheckLink(whenKnown), error =>
        {
            _world.Log.Warning($"OnSocialConnectButtonClick Authenticate error: {error}");
            End();
        }));
    }

    private void CheckLink(Action? whenKnown)
    {
        var call = _callFactory.Create<CallCheckLink>();
        call.id = _authenticationSystem.GetUserId() ?? "";
        call.Call(_ => End(whenKnown is null ? "UI_SETTINGS_ALREADY_LINKED_MESSAGE" : "", whenKnown), failed =>
        {
            _world.Log.Info($"CheckLink error: {failed.errorCode}");
            if (failed.errorCode == ErrorCodes.SocialNetworkLinkDoesNotExist) UpdateLink();
            else End("", whenKnown);
        });
    }

    /// <summary>The server may have given the player another account by that, so the game begins anew.</summary>
    private void UpdateLink()
    {
        var call = _callFactory.Create<CallUpdateLink>();
        (call.id, call.idUser) = (_authenticationSystem.GetUserId() ?? "", _userModel.id_user);
        call.socialNetwork = _authenticationSystem.SocialNetworkName;
        call.Call(_ => End("UI_SETTINGS_SUCCESS_LINKED_MESSAGE", _restartManager.Restart),
            _ => End("UI_SETTINGS_FAIL_LINKED_MESSAGE"));
    }

    private void End(string message = "", Action? next = null)
    {
        menu.Refresh();
        _uiSystem.MainMenu.Refresh();
        _loading.Close().OnComplete(() =>
        {
            if (message != "") Tell("UI_SETTINGS_CONNECTION", message, next, showIcon: true);
            else next?.Invoke();
        });
    }

    private void Tell(string title, string message, Action? whenRead = null, bool showIcon = false) =>
        _message.ShowMenu(_world.Texts.Get(title), _world.Texts.Get(message), _world.Texts.Get("UI_ACCEPT"), whenRead, showIcon: showIcon);
}
