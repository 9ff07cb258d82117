using Pax.Engine;

namespace Torvane.Online;

/// <summary>A platform that asks the player by itself. Whoever was signed in once counts as such, also after a failure.</summary>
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

    /// <summary>Only the platform itself can do that.</summary>
    public void SignOff() { }
}
