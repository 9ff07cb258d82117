using Pax.Engine;

namespace Pax.Tests.Engine;

public class AppTests
{
    private readonly World _world = new();

    [Fact]
    public void The_clock_is_set_forward_before_listeners_hear_that_the_window_is_restored()
    {
        var seen = new List<(bool, double)>();
        _world.App.Minimized += _ => throw new InvalidOperationException("not now");
        _world.App.Minimized += minimized => seen.Add((minimized, _world.Clock.RealTime));

        _world.SleepFor(90);

        Assert.Equal([(true, 0), (false, 90)], seen);
    }

    [Theory]
    [InlineData("https://example.org/help", true)]
    [InlineData("file:///etc/passwd", false)]
    [InlineData("javascript:alert(1)", false)]
    [InlineData("help", false)]
    public void Only_web_addresses_can_be_opened(string address, bool opens)
    {
        Uri? opened = null;
        _world.App.AddressOpened += uri => opened = uri;
        _world.App.OpenAddress(address);
        Assert.Equal(opens, opened is not null);
    }
}
