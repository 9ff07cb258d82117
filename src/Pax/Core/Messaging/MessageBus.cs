using Pax.Engine;

namespace Torvane.Messaging;

/// <summary>A handler that throws is dropped, and the others go on.</summary>
public sealed class MessageBus(Log? log = null) : IMessageBus
{
    /// <summary>
    /// All handlers of a type as one combined delegate. It never changes once made, so a notification walks it as it was at
    /// the start, without a copy.
    /// </summary>
    private readonly Dictionary<Type, Delegate> _handlers = [];

    public void Subscribe<T>(Action<T> handlerToAdd) where T : IMessageBusEvent =>
        _handlers[typeof(T)] = Delegate.Combine(_handlers.GetValueOrDefault(typeof(T)), handlerToAdd)!;

    public void UnSubscribe<T>(Action<T> handlerToRemove) where T : IMessageBusEvent
    {
        if (Delegate.Remove(_handlers.GetValueOrDefault(typeof(T)), handlerToRemove) is { } rest) _handlers[typeof(T)] = rest;
        else _handlers.Remove(typeof(T));
    }

    public void Notify<T>(T data) where T : IMessageBusEvent
    {
        if (!_handlers.TryGetValue(typeof(T), out var handlers)) return;
        foreach (var handler in Delegate.EnumerateInvocationList((Action<T>)handlers))
        {
            try { handler(data); }
            catch (Exception exception)
            {
                UnSubscribe(handler);
                log?.Error(exception, $"A handler of {typeof(T).Name} is dropped");
            }
        }
    }

    public bool Contains<T>() where T : IMessageBusEvent => _handlers.ContainsKey(typeof(T));
    public int Count() => _handlers.Count;
    public void Clear() => _handlers.Clear();
    public void Dispose() => Clear();
}
