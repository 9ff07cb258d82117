using Pax.Engine;
using Torvane.Online;

namespace Pax.Tests.Online;

public class SignInTests
{
    private sealed class Accounts(string silently, string asked) : IPlatformAccounts
    {
        public string? UserId { get; private set; }

        public void SignIn(bool isSilent, Action<string> onStatus)
        {
            var status = isSilent ? silently : asked;
            UserId = status == IPlatformAccounts.Success ? "g1" : null;
            onStatus(status);
        }
    }

    [Theory]
    [InlineData("Success", "", "in g1", 1)]
    [InlineData("InternalError", "Success", "in g1", 1)]
    [InlineData("InternalError", "Canceled", "out Canceled", 0)]
    public void The_player_is_asked_only_when_the_silent_way_fails(string silently, string asked, string outcome, int remembered)
    {
        using var world = new World();
        SentEvents events = [];
        var system = new AndroidAuthenticationSystem(world, new Accounts(silently, asked), events);
        var told = new List<string>();
        system.Authenticate(id => told.Add($"in {id}"), reason => told.Add($"out {reason}"));

        Assert.Equal([outcome], told);
        Assert.Equal(remembered, world.Preferences.GetInt("HasBeenAuthenticated"));
        Assert.Equal(remembered == 1 ? "Success" : "Fail", Assert.IsType<DesignEvent>(Assert.Single(events)).Name);

        system.SignOff();
        Assert.Equal((0, remembered == 1), (world.Preferences.GetInt("HasBeenAuthenticated"), system.IsAuthenticated()));
    }
}
