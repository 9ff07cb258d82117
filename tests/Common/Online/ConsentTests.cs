using Autofac;
using Pax.Engine;
using Pax.Tests.Game.Start;
using Torvane.Core;
using Torvane.Online;

namespace Pax.Tests.Online;

public class ConsentTests
{
    private sealed class RemoteServer : Module
    {
        protected override void Load(ContainerBuilder builder) =>
            builder.Register(services => new ConsentInformation(services.Resolve<World>(), isRequired: true)).SingleInstance();
    }

    [Theory]
    [InlineData("ConsentConfirm", eConsentStatus.OBTAINED, "granted")]
    [InlineData("ConsentReject", eConsentStatus.DENIED, "denied")]
    public void The_player_is_asked_once_before_the_first_login_whether_analytics_may_collect_data(
        string button, eConsentStatus status, string answer)
    {
        using var folder = new TestFolder();
        using (var game = new PlayedGame(folder.FullName, more: new RemoteServer()))
        {
            game.World.Play(5);
            game.Services.Resolve<RestartManager>().Restart();
            game.World.Play(5);
            Assert.Equal("", game.Services.Resolve<CoreServerSettings>().session);
            game.Press(button);
            game.UntilPlaying();
            var lines = game.Services.Resolve<AnalyticsJournal>().Lines;
            Assert.Contains($"adStorage={answer}", Assert.Single(lines, line => line.Contains("app: consent")));
            Assert.Empty(game.Problems);
        }
        using var next = new PlayedGame(folder.FullName, more: new RemoteServer()).UntilPlaying();
        Assert.Equal(status, next.Services.Resolve<ConsentInformation>().Status);
    }
}
