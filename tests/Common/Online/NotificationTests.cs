using Autofac;
using Pax.Engine;
using Torvane.Core;
using Torvane.Online;

namespace Pax.Tests.Online;

public sealed class NotificationTests
{
    private readonly TestPush _push = new();

    [Fact]
    public void Reminders_are_shown_while_the_game_is_minimised_and_the_one_that_brought_the_player_back_is_reported()
    {
        using var game = Start();
        game.LogIn();
        var reminders = game.Services.Resolve<LocalPushNotificationApi>();
        reminders.SubscribeNotificationGenerator(new Builders(game.World, isBroken: true));
        reminders.SubscribeNotificationGenerator(new Builders(game.World, isBroken: false));
        var app = game.World.App;
        app.ReportMinimized();
        var now = game.World.Clock.UtcNow;
        Assert.Null(app.TakeDueReminder(now.AddSeconds(299)));
        Assert.Equal("Done", app.TakeDueReminder(now.AddSeconds(301))?.Title);

        // The second reminder comes on the second evening at 19:00, in the player's time zone.
        var evening = now.Date.AddDays(1).AddHours(19 - 2);
        Assert.Null(app.TakeDueReminder(evening.AddSeconds(-1)));
        Assert.Equal("Good evening!", app.TakeDueReminder(evening)?.Title);
        app.ReportRestored(30);
        Assert.Null(app.TakeDueReminder(now.AddDays(9)));
        Assert.DoesNotContain(game.Events, one => one is DesignEvent { Categories: ["NOTIFICATION_CLICK"] });

        app.ReportMinimized();
        app.TakeDueReminder(game.World.Clock.UtcNow.AddSeconds(301));
        app.ReportRestored(400);
        Assert.Equal("NOTIFICATION_CLICK:ZONE_BUILDING_ENDED", game.Events.OfType<DesignEvent>().Last().DesignId);
        Assert.All(game.Errors, error => Assert.Contains("Oops", error));
    }

    [Fact]
    public void The_push_token_is_sent_once_for_each_version_of_the_game_and_again_if_that_failed()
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

        var journal = game.Services.Resolve<AnalyticsJournal>().Lines;
        Assert.Contains(journal, line => line.EndsWith("app: userId"));
        Assert.DoesNotContain(journal, line => line.Contains(game.Services.Resolve<DeviceIdentifiers>().GetIDFV()));
    }

    [Fact]
    public void The_task_for_push_messages_ends_on_the_frame_loop_even_if_the_check_ends_on_another_thread()
    {
        using var game = Start();
        var boot = StartPush(game);
        Assert.False(boot.bootCompleted);
        var other = new Thread(() => _push.Check.SetResult(false));
        other.Start();
        other.Join();
        Assert.Empty(game.Errors);
        game.Until(() => boot.bootCompleted);
        Assert.Equal("This device can't receive push messages", Assert.Single(game.Errors));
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
