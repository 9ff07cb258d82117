using Pax.Engine;

namespace Torvane.Online;

/// <summary>The platform's own accounts.</summary>
public interface IPlatformAccounts
{
    public const string Success = "Success";

    /// <summary>None while nobody is signed in.</summary>
    string? UserId { get; }

    /// <summary>Answers <see cref="Success"/>, or why not. A silent try asks the player nothing.</summary>
    void SignIn(bool silently, Action<string> onStatus);
}

/// <summary>Signs in silently if it can, else asks the player, and remembers how it went.</summary>
public sealed class AndroidAuthenticationSystem(World world, IPlatformAccounts accounts, IAnalyticsProvider analytics)
    : IAuthenticationSystem
{
    private const string HasBeenAuthenticated = "HasBeenAuthenticated";

    public string SocialNetworkName => "GooglePlay";

    public void Authenticate(Action<string> onSucceed, Action<string> onError) => accounts.SignIn(silently: true, status =>
    {
        if (status == IPlatformAccounts.Success) End(status, onSucceed, onError);
        else accounts.SignIn(silently: false, asked => End(asked, onSucceed, onError));
    });

    public bool IsAuthenticated() => accounts.UserId is not null;
    public string? GetUserId() => accounts.UserId;

    /// <summary>The platform's session stays.</summary>
    public void SignOff() => world.Preferences.Set(HasBeenAuthenticated, 0);

    private void End(string status, Action<string> onSucceed, Action<string> onError)
    {
        var isSignedIn = status == IPlatformAccounts.Success;
        world.Preferences.Set(HasBeenAuthenticated, isSignedIn ? 1 : 0);
        analytics.SendEvent(new DesignEvent(
            isSignedIn ? "Success" : "Fail", Categories: ["Social", "Google Play Game Services", "Authentication"]));
        if (isSignedIn) onSucceed(accounts.UserId ?? "");
        else onError(status);
    }
}

/// <summary>On a computer the player is whoever sits in front of it.</summary>
public sealed class ComputerAccounts(DeviceIdentifiers device) : IPlatformAccounts
{
    public string? UserId { get; private set; }

    public void SignIn(bool silently, Action<string> onStatus)
    {
        UserId = device.GetIDFV();
        onStatus(IPlatformAccounts.Success);
    }
}
