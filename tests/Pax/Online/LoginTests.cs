using R3;
using Torvane.Core;
using Torvane.Online;

namespace Pax.Tests.Online;

public sealed class LoginTests : IDisposable
{
    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory();

    public void Dispose() => _folder.Delete(recursive: true);

    private sealed class SpendGems() : CallBase("/User/UsePremiumName")
    {
        public int Amount { set { AddParameter("currency", "gems"); AddParameter("amount", $"{value}"); } }
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_first_start_makes_a_player_and_the_next_finds_him_again(bool overNetwork)
    {
        using var host = overNetwork ? new LoopbackHost("secret") : null;
        CoreServerSettings? settings = host is null ? null : new()
        {
            serverList = new() { [eSelectedServer.localhost] = host.Address },
            productionServer = eSelectedServer.localhost,
            S3URL = host.Address,
            GeoIpURL = host.Address + "geoip",
            serverHash = "secret",
        };
        Game Start() => new Game(host is null ? null : _ => new SocketsHttpHandler(), _folder.FullName, settings).LogIn();

        string id;
        using (var first = Start())
        {
            Assert.True(first.IsLoggedIn);
            id = first.Player.id_user;
            Assert.Matches("^index[0-9a-f]{4,}$", id);
            Assert.True(first.Player.isfirstSessionOfDay);

            var gems = new List<int>();
            using var _ = first.Player.resources["gems"].Subscribe(gems.Add);
            var call = first.Create<SpendGems>();
            call.Amount = 20;
            Assert.True(first.Send(call));
            Assert.Equal([50, 30], gems);
            Assert.Empty(first.Errors);
        }

        using var second = Start();
        Assert.True(second.IsLoggedIn);
        Assert.Equal((id, 30, false), (second.Player.id_user, second.Player.resources["gems"].Value, second.Player.isfirstSessionOfDay));

        var clock = second.Services.Resolve<ServerTimeController>();
        var time = clock.Time;
        second.World.Play(seconds: 60);
        Assert.Equal(60, clock.Time - time, 1.0);
        Assert.Empty(second.Errors);
    }
}
