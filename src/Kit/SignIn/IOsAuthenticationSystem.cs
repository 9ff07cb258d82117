using Pax.Engine;

namespace Torvane.Online;

/// <summary>
/// Sign-in for the platform iOS, which shows its own dialog. After the first success, <see cref="TaskAuthenticate"/> tries to sign the player in at
/// each start, even if that has failed before, since the preference HasBeenAuthenticated stays set.
/// </summary>
public sealed class IOsAuthenticationSystem(World world, IPlatformAccounts accounts, IAnalyticsProvider analytics)
    : IAuthenticationSystem
{
    public string SocialNetworkName => "GameCenter";

    public void Authenticate(Action<string> onSucceed, Action<string> onError) => accounts.SignIn(silently: false, status =>
    {
        var isSignedIn = status == IPlatformAccounts.Success;
        if (isSignedIn) world.Preferences.Set("HasBeenAuthenticated", 1);
        analytics.SendEvent(new DesignEvent(isSignedIn ? "Success" : "Fail", Categories: ["Social", "Game Center", "Authentication"]));
        if (isSignedIn) onSucceed(accounts.UserId ?? "");
        else onError(status);
    });

    public bool IsAuthenticated() => accounts.UserId is not null;
    public string? GetUserId() => accounts.UserId;

    /// <summary>Does nothing, since players sign off in the settings of the platform.</summary>
    public void SignOff() { }
}
