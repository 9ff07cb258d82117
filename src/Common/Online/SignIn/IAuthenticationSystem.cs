namespace Torvane.Online;

/// <summary>Signs the player in to his platform. A link to that account lets him find his game account again on another device.</summary>
public interface IAuthenticationSystem
{
    string SocialNetworkName { get; }

    /// <param name="onSucceed">Gets the id of his account.</param>
    /// <param name="onError">Gets the reason why the sign-in failed.</param>
    void Authenticate(Action<string> onSucceed, Action<string> onError);
    bool IsAuthenticated();
    string? GetUserId();
    void SignOff();
}
