using Pax.Engine;

namespace Torvane.Online;

/// <summary>For developers: the platform refuses everybody, or knows whoever they want to be.</summary>
public sealed class EditorAuthenticationSystem(World world, CoreServerSettings settings) : IAuthenticationSystem
{
    private bool _isAuthenticated;

    public string SocialNetworkName => "Editor";

    public void Authenticate(Action<string> onSucceed, Action<string> onError)
    {
        _isAuthenticated = settings.forceEditorSocial == true;
        if (!_isAuthenticated)
        {
            onError("Force user social is false, so authentication error");
            return;
        }
        world.Preferences.Set("HasBeenAuthenticated", 1);
        onSucceed(settings.forcedEditorSocialUserId);
    }

    public bool IsAuthenticated() => _isAuthenticated;
    public string? GetUserId() => _isAuthenticated ? settings.forcedEditorSocialUserId : null;
    public void SignOff() => _isAuthenticated = false;
}
