using Pax.Engine;
using Torvane.Kernel;
using Torvane.Messaging;

namespace Pax.Tests.Core;

public class MessageBusTests
{
    private record Ping : IMessageBusEvent;
    private record Pong : IMessageBusEvent;

    private readonly MessageBus _bus;
    private readonly List<string> _errors = [];
    private readonly List<string> _calls = [];

    public MessageBusTests()
    {
        var log = new Log();
        log.Line += (_, text) => _errors.Add(text);
        _bus = new MessageBus(log);
    }

    [Fact]
    public void Handlers_are_called_in_the_order_of_subscription_and_only_for_their_own_event()
    {
        _bus.Subscribe<Ping>(A);
        _bus.Subscribe<Ping>(B);
        _bus.Subscribe<Ping>(A);
        _bus.Subscribe<Pong>(_ => _calls.Add("pong"));
        Assert.Equal("A B A", CallsOfNextPing());

        _bus.UnSubscribe<Ping>(A);
        Assert.Equal("A B", CallsOfNextPing());
    }

    [Fact]
    public void A_handler_that_takes_the_base_event_type_can_subscribe_to_one_event_type()
    {
        Action<IMessageBusEvent> any = _ => _calls.Add("any");
        _bus.Subscribe<Ping>(A);
        _bus.Subscribe<Ping>(any);
        Assert.Equal("A any", CallsOfNextPing());
        _bus.UnSubscribe<Ping>(any);
        Assert.Equal("A", CallsOfNextPing());
    }

    [Fact]
    public void A_subscription_that_begins_or_ends_while_an_event_is_being_sent_counts_only_from_the_next_event_on()
    {
        _bus.Subscribe<Ping>(Swap);
        _bus.Subscribe<Ping>(A);
        Assert.Equal("swap A", CallsOfNextPing());
        Assert.Equal("B", CallsOfNextPing());

        void Swap(Ping _)
        {
            _calls.Add("swap");
            _bus.UnSubscribe<Ping>(Swap);
            _bus.UnSubscribe<Ping>(A);
            _bus.Subscribe<Ping>(B);
        }
    }

    [Fact]
    public void A_handler_that_throws_is_unsubscribed_and_the_others_are_still_called()
    {
        _bus.Subscribe<Ping>(Fail);
        _bus.Subscribe<Ping>(A);
        _bus.Subscribe<Ping>(Fail);
        _bus.Subscribe<Ping>(Fail);
        Assert.Equal("fail A fail fail", CallsOfNextPing());
        Assert.Equal(3, _errors.Count);
        Assert.Equal("A", CallsOfNextPing());

        _bus.UnSubscribe<Ping>(A);
        Assert.False(_bus.Contains<Ping>());

        void Fail(Ping _)
        {
            _calls.Add("fail");
            throw new InvalidOperationException();
        }
    }

    /// <summary>An event that is sent only to the local bus reaches no global handler.</summary>
    [Fact]
    public void Global_handlers_of_an_event_are_called_before_local_ones()
    {
        var controller = new MessageBusController(_bus);
        controller.Subscribe<Ping>(A);
        controller.SubscribeToGlobalBus<Ping>(B);

        controller.Notify(new Ping());
        Assert.Equal(["B", "A"], _calls);
        Assert.Equal("A", CallsOfNextPing());

        controller.UnSubscribeFromGlobalBus<Ping>(B);
        _calls.Clear();
        controller.Notify(new Ping());
        Assert.Equal(["A"], _calls);
    }

    private void A(Ping _) => _calls.Add("A");
    private void B(Ping _) => _calls.Add("B");

    private string CallsOfNextPing()
    {
        _calls.Clear();
        _bus.Notify(new Ping());
        return string.Join(' ', _calls);
    }
}
