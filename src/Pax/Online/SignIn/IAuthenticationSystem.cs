namespace Torvane.Online;

/// <summary>The account that the player has with the platform, to find the game's account again from another device.</summary>
public interface IAuthenticationSystem
{
    string SocialNetworkName { get; }

    /// <summary>Calls back one of the two: with the account's id, or with the reason.</summary>
    void Authenticate(Action<string> onSucceed, Action<string> onError);
    bool IsAuthenticated();
    string? GetUserId();
    void SignOff();
}
