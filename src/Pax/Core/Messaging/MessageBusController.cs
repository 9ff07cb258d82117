using Pax.Engine;
using Torvane.Messaging;

namespace Torvane.Kernel;

public interface IMessageBusGlobalSubscriber : IMessageBus
{
    void SubscribeToGlobalBus<T>(Action<T> handlerToAdd) where T : IMessageBusEvent;
    void UnSubscribeFromGlobalBus<T>(Action<T> handlerToRemove) where T : IMessageBusEvent;
}

/// <summary>
/// Posts to a bus of its own first, then to the shared local one. What is posted on the local bus alone never reaches the
/// global subscribers.
/// </summary>
public sealed class MessageBusController(IMessageBus localBus, Log? log = null) : IMessageBusGlobalSubscriber
{
    private readonly MessageBus _globalBus = new(log);

    public void SubscribeToGlobalBus<T>(Action<T> handlerToAdd) where T : IMessageBusEvent =>
        _globalBus.Subscribe(handlerToAdd);

    public void UnSubscribeFromGlobalBus<T>(Action<T> handlerToRemove) where T : IMessageBusEvent =>
        _globalBus.UnSubscribe(handlerToRemove);

    public void Subscribe<T>(Action<T> handlerToAdd) where T : IMessageBusEvent => localBus.Subscribe(handlerToAdd);
    public void UnSubscribe<T>(Action<T> handlerToRemove) where T : IMessageBusEvent => localBus.UnSubscribe(handlerToRemove);

    public void Notify<T>(T data) where T : IMessageBusEvent
    {
        _globalBus.Notify(data);
        localBus.Notify(data);
    }

    public void Dispose()
    {
        _globalBus.Dispose();
        localBus.Dispose();
    }
}
