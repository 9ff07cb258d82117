using Autofac;
using Pax.Engine;
using Torvane.Core;
using Torvane.Online;

namespace Pax.Tests.Online;

public sealed class NotificationTests
{
    private readonly TestPush _push = new();

    [Fact]
    public void Whoever_leaves_is_reminded_until_he_is_back_and_what_brought_him_is_told()
    {
        using var game = Start();
        game.LogIn();
        var reminders = game.Services.Resolve<LocalPushNotificationApi>();
        reminders.SubscribeNotificationGenerator(new Builders(game.World, isBroken: true));
        reminders.SubscribeNotificationGenerator(new Builders(game.World, isBroken: false));
        var app = game.World.App;
        app.Minimize();
        var now = game.World.Clock.UtcNow;
        Assert.Null(app.TakeDueReminder(now.AddSeconds(299)));
        Assert.Equal("Done", app.TakeDueReminder(now.AddSeconds(301))?.Title);

        // The second evening at seven, where the player lives; then a whole day away.
        var evening = now.Date.AddDays(1).AddHours(19 - 2);
        Assert.Null(app.TakeDueReminder(evening.AddSeconds(-1)));
        Assert.Equal("Good evening!", app.TakeDueReminder(evening)?.Title);
        app.Restore(30);
        Assert.Null(app.TakeDueReminder(now.AddDays(9)));
        Assert.DoesNotContain(game.Events, one => one is DesignEvent { Categories: ["NOTIFICATION_CLICK"] });

        app.Minimize();
        app.TakeDueReminder(game.World.Clock.UtcNow.AddSeconds(301));
        app.Restore(400);
        Assert.Equal("NOTIFICATION_CLICK:ZONE_BUILDING_ENDED", game.Events.OfType<DesignEvent>().Last().DesignId);
        Assert.All(game.Errors, error => Assert.Contains("Oops", error));
    }

    [Fact]
    public void The_server_learns_a_token_once_for_each_version_and_again_when_that_failed()
    {
        var isDown = true;
        var server = new ScriptedServer(path => path switch
        {
            "User/Register" or "User/Login" => """{"result":1,"player":{"id_user":"index1234"},"dynamicData":{}}""",
            "User/UpdateToken" when isDown => """{"result":2,"errorCode":3}""",
            _ => """{"result":1,"errorCode":99,"gameData":{"inGames":{"a":{}}}}""",
        });
        using var game = Start(server);
        _push.Check.SetResult(true);
        StartPush(game);
        for (var login = 0; login < 3; login++)
        {
            game.LogIn();
            _push.Send($"token{login}");
            game.World.Play(1);
            isDown = false;
        }
        Assert.Equal((2, "token1", 1.5f), (server.Requests.Count(one => one.Path == "User/UpdateToken"),
            game.World.Preferences.GetText("last_token"), game.World.Preferences.GetFloat("last_token_version")));
        Assert.Contains("""language":"Catalan""", server.Requests.Last(one => one.Path == "User/UpdateToken").Data);
        Assert.Equal(1, _push.Listeners);
    }

    [Fact]
    public void A_check_that_ends_on_another_thread_goes_on_in_the_frame()
    {
        using var game = Start();
        var boot = StartPush(game);
        Assert.False(boot.bootCompleted);
        var other = new Thread(() => _push.Check.SetResult(false));
        other.Start();
        other.Join();
        Assert.Empty(game.Errors);
        game.Until(() => boot.bootCompleted);
        Assert.Equal("Messages can't reach this device", Assert.Single(game.Errors));
    }

    private static TaskManager StartPush(Game game)
    {
        var boot = game.Boot.AddChild("Push").Add<TaskManager>();
        boot.AddTask<TaskInitializePushMessaging>();
        using (game.World.Loop.Enter()) boot.StartTasks();
        game.World.Play(0.5);
        return boot;
    }

    private Game Start(HttpMessageHandler? server = null) => new(server is null ? null : _ => server, more: builder =>
    {
        builder.RegisterInstance(_push).As<IPushService>();
        builder.RegisterType<AnalyticsJournal>().SingleInstance();
        builder.RegisterModule(new DINotificationsInstaller(new ReminderSettings(
            [new(7, "DAY_AWAY_TITLE", "DAY_AWAY_TICKER")], [new(1, 19, "SECOND_EVENING_TITLE", "SECOND_EVENING_TICKER")])));
    });

    private sealed class Builders(World world, bool isBroken) : LocalPushNotificationGenerator
    {
        public override PendingNotification[] GenerateNotifications() => isBroken ? throw new InvalidOperationException("Oops")
            : [new("Done", "Fresh paint", "", "ZONE_BUILDING_ENDED", world.Clock.LocalNow.AddSeconds(300))];
    }

    private sealed class TestPush : IPushService
    {
        private Action<string>? _tokenReceived;

        public TaskCompletionSource<bool> Check { get; } = new();
        public int Listeners => _tokenReceived?.GetInvocationList().Length ?? 0;
        public event Action<string>? TokenReceived { add => _tokenReceived += value; remove => _tokenReceived -= value; }
        public event Action<IReadOnlyDictionary<string, string>>? MessageReceived { add { } remove { } }

        public Task<bool> CheckDependencies() => Check.Task;
        public void Send(string token) => _tokenReceived?.Invoke(token);
    }
}
