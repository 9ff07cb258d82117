using Pax.Engine;

namespace Torvane.Messaging;

/// <summary>
/// Calls the handlers of each event. If one throws, that is logged, the handler is unsubscribed, and the others are still called.
/// </summary>
public sealed class MessageBus(Log? log = null) : IMessageBus
{
    /// <summary>
    /// The handlers of each type of event. An array is replaced, never changed, so that handlers can subscribe and unsubscribe during a
    /// notification. A multicast delegate wouldn't do: it can't combine a handler that takes any event with those of one type.
    /// </summary>
    private readonly Dictionary<Type, Delegate[]> _handlers = [];

    public void Subscribe<T>(Action<T> handlerToAdd) where T : IMessageBusEvent =>
        _handlers[typeof(T)] = [.. _handlers.GetValueOrDefault(typeof(T)) ?? [], handlerToAdd];

    public void UnSubscribe<T>(Action<T> handlerToRemove) where T : IMessageBusEvent
    {
        if (!_handlers.TryGetValue(typeof(T), out var handlers)) return;
        var index = Array.LastIndexOf(handlers, handlerToRemove);
        if (index < 0) return;
        if (handlers.Length == 1) _handlers.Remove(typeof(T));
        else _handlers[typeof(T)] = [.. handlers[..index], .. handlers[(index + 1)..]];
    }

    public void Notify<T>(T data) where T : IMessageBusEvent
    {
        if (!_handlers.TryGetValue(typeof(T), out var handlers)) return;
        foreach (Action<T> handler in handlers)
        {
            try { handler(data); }
            catch (Exception exception)
            {
                UnSubscribe(handler); // Replaces the array, so this loop can go on.
                log?.Error(exception, $"A handler of {typeof(T).Name} has thrown and is unsubscribed");
            }
        }
    }

    public bool Contains<T>() where T : IMessageBusEvent => _handlers.ContainsKey(typeof(T));
    public int Count() => _handlers.Count;
    public void Clear() => _handlers.Clear();
    public void Dispose() => Clear();
}
