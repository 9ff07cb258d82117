using Pax.Engine;
using Torvane.Core;
using Torvane.Online;

namespace Torvane.Pax.GameUi;

/// <summary>Ties the player's account here to the one that he has with the platform, so that another device finds it.</summary>
public sealed class SettingsMenuController(
    World world, UserModel userModel, CallFactory callFactory, RestartManager restartManager,
    IAuthenticationSystem authenticationSystem, GenericPopupController genericPopupController, LoadingPopupController loading,
    AchievementsMenuController achievements, IHelpSystem helpSystem, PaidOrders paidOrders) : MenuController<SettingsMenu>
{
    public bool HasSignedIn => world.Preferences.GetInt("HasBeenAuthenticated") != 0;

    public void CopyPlayerId()
    {
        world.App.CopyText(userModel.id_user);
        Tell("UI_USER_ID_COPIED_TITLE", "UI_USER_ID_COPIED_DESC");
    }

    public void OnRestorePurchasesButtonClick() => paidOrders.BringHelpersBack();

    public void OnContactButtonClick() => helpSystem.ShowFAQS();

    public void OnSignInToggleChangeValue(bool isOn)
    {
        if (isOn == HasSignedIn) return;
        if (isOn) SignIn();
        else
        {
            world.Log.Info("#SAVEPROGRESS# Loging off...");
            authenticationSystem.SignOff();
            _uiSystem.MainMenu.Refresh();
        }
    }

    /// <summary>What the player has achieved. Who isn't signed in does that first.</summary>
    public void OpenAccount()
    {
        if (authenticationSystem.IsAuthenticated() && HasSignedIn) achievements.ShowMenu();
        else SignIn(() => achievements.ShowMenu());
    }

    /// <param name="whenKnown">In place of the news that the accounts are tied already.</param>
    public void SignIn(Action? whenKnown = null)
    {
        world.Log.Info("#SAVEPROGRESS# Authenticating...");
        loading.ShowMenu().OnComplete(() => authenticationSystem.Authenticate(_ => CheckLink(whenKnown), error =>
        {
            world.Log.Warning($"OnSocialConnectButtonClick Authenticate error: {error}");
            End();
        }));
    }

    private void CheckLink(Action? whenKnown)
    {
        var call = callFactory.Create<CallCheckLink>();
        call.id = authenticationSystem.GetUserId() ?? "";
        call.Call(_ => End(whenKnown is null ? "UI_SETTINGS_ALREADY_LINKED_MESSAGE" : "", whenKnown), failed =>
        {
            world.Log.Info($"CheckLink error: {failed.errorCode}");
            if (failed.errorCode == ErrorCodes.SocialNetworkLinkDoesNotExist) UpdateLink();
            else End("", whenKnown);
        });
    }

    /// <summary>The server may have given the player another account by that, so the game begins anew.</summary>
    private void UpdateLink()
    {
        var call = callFactory.Create<CallUpdateLink>();
        call.id = authenticationSystem.GetUserId() ?? "";
        call.idUser = userModel.id_user;
        call.socialNetwork = authenticationSystem.SocialNetworkName;
        call.Call(_ => End("UI_SETTINGS_SUCCESS_LINKED_MESSAGE", restartManager.Restart),
            _ => End("UI_SETTINGS_FAIL_LINKED_MESSAGE"));
    }

    private void End(string message = "", Action? next = null)
    {
        menu.Refresh();
        _uiSystem.MainMenu.Refresh();
        loading.Close().OnComplete(() =>
        {
            if (message != "") Tell("UI_SETTINGS_CONNECTION", message, next, showIcon: true);
            else next?.Invoke();
        });
    }

    private void Tell(string title, string message, Action? whenRead = null, bool showIcon = false) =>
        genericPopupController.ShowMenu(world.Texts.Get(title), world.Texts.Get(message), world.Texts.Get("UI_ACCEPT"), whenRead, showIcon: showIcon);
}
