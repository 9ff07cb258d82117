namespace Torvane.Messaging;

/// <summary>Marks what can be posted. A handler is called for exactly the type that it subscribed to.</summary>
public interface IMessageBusEvent;

public interface IMessageBus : IDisposable
{
    void Subscribe<T>(Action<T> handlerToAdd) where T : IMessageBusEvent;
    void UnSubscribe<T>(Action<T> handlerToRemove) where T : IMessageBusEvent;

    /// <summary>Calls every handler, in the order of subscription, before it returns.</summary>
    void Notify<T>(T data) where T : IMessageBusEvent;
}
