namespace Torvane.Messaging;

/// <summary>
/// An event that can be sent over a message bus. Handlers are called only for exactly the type that they have subscribed to, not for types
/// derived from it.
/// </summary>
public interface IMessageBusEvent;

/// <summary>Passes events to the handlers that have subscribed to their type.</summary>
public interface IMessageBus : IDisposable
{
    void Subscribe<T>(Action<T> handlerToAdd) where T : IMessageBusEvent;
    void UnSubscribe<T>(Action<T> handlerToRemove) where T : IMessageBusEvent;

    /// <summary>Sends an event: calls all its handlers, in the order in which they subscribed, and then returns.</summary>
    void Notify<T>(T data) where T : IMessageBusEvent;
}
