using Torvane.Online;

namespace Pax.Tests.Online;

public class CallAnalyticsTests
{
    private const string Link = """{"version":1.5,"protocol_version":2,"os":"ANDROID","time_zone_diff":2}""";

    private static List<IEvent> EventsOf(string reply, Func<Game, CallBase> make)
    {
        using var game = new Game(_ => new ScriptedServer(reply));
        game.Send(make(game));
        return [.. game.Events.Select(sent => sent is ErrorEvent { Name: "ASSERTION_FAILED" } error
            ? error with { Message = error.Message.Split('\n')[0] } : sent)];
    }

    private static CallUpdateLink MakeLink(Game game)
    {
        game.Settings.session = "secret";
        var call = game.Create<CallUpdateLink>();
        call.id = "g1";
        call.email = "ada@example.org";
        return call;
    }

    private static string Text(IEvent sent) => sent switch
    {
        DesignEvent design => $"{design.DesignId} {string.Join(' ', design.Parameters!.Select(pair => $"{pair.Key}={pair.Value}"))}",
        ErrorEvent error => $"{error.Name} {error.Severity}: {error.Message}",
        _ => "",
    };

    [Fact]
    public void Analytics_get_each_server_call_without_its_secrets() => Assert.Equal(
    [
        $"Server:Calls:Started:USER_UPDATELINK Sent={Link}",
        """Server:Calls:Success:USER_UPDATELINK Received={"result":1,"player":{"friends":[{"id":"g1"}]}}""",
    ], EventsOf("""
        {"result":1,"session":"secret","player":{"friends":[{"id":"g1","email":"ada@example.org"}],"social_network_data":{"a":{"id":"g1"}}}}
        """, MakeLink).Select(Text));

    [Fact]
    public void Analytics_get_the_name_of_the_error_code_when_the_server_refuses_a_call() => Assert.Equal(
    [
        $"Server:Calls:Started:SPIN_LAUNCH Sent={Link}",
        """RESULT 2 ON CALL /Spin/Launch Warning: {"version":"1.5","protocol_version":"2","os":"ANDROID","time_zone_diff":"2"}""",
        "ASSERTION_FAILED Debug: Server call /Spin/Launch failed with error 703.",
        """Server:Calls:Server Failure:SPIN_LAUNCH:SpinNotFound Received={"result":2,"errorCode":703}""",
    ], EventsOf("""{"result":2,"errorCode":703}""", game => game.Create<CallSpinLaunch>()).Select(Text));

    [Theory]
    [InlineData("""{"result":2,"errorCode":1902}""", new[] { "Started" })]
    [InlineData("<html>", new[] { "Started", "Proxy Error" })]
    [InlineData("""{"result":1,"session":"secret""", new[] { "Started", "Client Critical Failure" })]
    public void Analytics_events_about_a_failed_call_to_link_an_account_contain_no_secrets(string reply, string[] outcomes)
    {
        var events = EventsOf(reply, MakeLink);
        Assert.Equal(outcomes, events.OfType<DesignEvent>().Select(design => design.Categories![2]));
        Assert.DoesNotContain(events, sent => Text(sent).Contains("secret"));
    }
}
