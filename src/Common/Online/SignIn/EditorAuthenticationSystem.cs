using Pax.Engine;

namespace Torvane.Online;

/// <summary>Simulates the sign-in for developers. <see cref="CoreServerSettings.forceEditorSocial"/> says whether it succeeds.</summary>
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
