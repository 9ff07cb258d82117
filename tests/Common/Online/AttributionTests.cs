using Autofac;
using Pax.Engine;
using Torvane.Core;
using Torvane.Online;

namespace Pax.Tests.Online;

public sealed class AttributionTests
{
    /// <param name="seconds">Time limit that the server sets for asking.</param>
    /// <param name="known">Number of the request that the server answers with a campaign.</param>
    /// <param name="sessions">Number of sessions that the player has had before.</param>
    /// <param name="consent">The player's answer when he was asked for his consent.</param>
    /// <param name="requests">Expected number of requests.</param>
    [Theory]
    [InlineData(90, 9, 0, eConsentStatus.OBTAINED, 3)]
    [InlineData(90, 2, 0, eConsentStatus.OBTAINED, 2)]
    [InlineData(0, 9, 0, eConsentStatus.OBTAINED, 0)]
    [InlineData(90, 9, 1, eConsentStatus.OBTAINED, 0)]
    [InlineData(90, 9, 0, eConsentStatus.DENIED, 0)]
    public void The_server_is_asked_which_advertisement_brought_a_new_player_until_it_knows_or_time_is_up(
        int seconds, int known, int sessions, eConsentStatus consent, int requests)
    {
        var asked = 0;
        var server = new ScriptedServer(path => path switch
        {
            "User/Register" => """
                {"result":1,"player":{"id_user":"index1234"},"dynamicData":{
                "statistics":{"NUM_SESSIONS":{"id":"NUM_SESSIONS","int_value":COUNT}},
                "gameVariables":{"try_to_attribute":{"name":"try_to_attribute","type":"long","value":"SECONDS"}}}}
                """.Replace("COUNT", $"{sessions}").Replace("SECONDS", $"{seconds}"),
            "User/ResolveAttribution" => ++asked == known ? """{"result":1,"player":{"campaign":"none"}}""" : """{"result":1}""",
            _ => """{"result":1}""",
        });
        using var game = new Game(_ => server, more: builder =>
        {
            builder.RegisterModule(new DIAnalyticsControllerInstaller(new AnalyticsSettings(isDevelopment: false), new AttributionSettings()));
            builder.Register(services => new ConsentInformation(services.Resolve<World>(), isRequired: true) { Status = consent }).SingleInstance();
        });
        game.LogIn();
        var boot = game.Boot.AddChild("Attribution").Add<TaskManager>();
        var set = boot.AddTask<TaskInitializeAttribution>();
        var start = boot.AddTask<TaskStartAttribution>(after: [set]);
        boot.AddTask<TaskResolveAttribution>(after: [start]);
        boot.StartTasks();
        game.World.Play(200, frame: 0.1f);
        Assert.Equal(requests, asked);
    }
}
