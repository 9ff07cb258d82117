using Autofac;
using Pax.Engine;
using Torvane.Messaging;
using Torvane.Online;

namespace Pax.Tests.Online;

public class ServerClockTests
{
    [Fact]
    public void The_server_clock_continues_from_the_time_of_the_login_and_sends_an_event_each_second()
    {
        using var world = new World(new WorldOptions { LocalOffset = utc => -new TimeSpan(utc.Month == 1 ? 3 : 2, 30, 0) });
        using var services = Services.Build(world, builder =>
        {
            builder.RegisterModule(new DIMessageBusInstaller());
            builder.RegisterType<ServerTimeController>().AsSelf().AsImplementedInterfaces().SingleInstance();
        });
        var clock = services.Resolve<ServerTimeController>();
        Assert.Equal(world.Clock.UtcNow, clock.GetServerTime());
        Assert.Equal(-3, clock.GetHoursDifferenceWithServer());

        clock.ServerReferenceTime = 1_000_000;
        var seconds = new List<int>();
        services.Resolve<IMessageBus>().Subscribe<ServerTimeController.SecondElapsedEvent>(second => seconds.Add(second.Time));
        world.Play(seconds: 3.5);
        Assert.Equal([1_000_001, 1_000_002, 1_000_003], seconds);

        world.SleepFor(86.6);
        Assert.Equal(1_000_090, clock.Time);

        // Summer time begins while the game runs.
        world.SleepFor(31 * 86_400);
        Assert.Equal(-2, clock.GetHoursDifferenceWithServer());
    }
}
