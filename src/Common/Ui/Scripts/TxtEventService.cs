using Pax.Engine;

namespace Torvane.UI;

public interface ITxtEventService
{
    void AddListener(ITxtEventReceiver receiver);
    void RemoveListener(ITxtEventReceiver receiver);
    void SendEvent(string eventName);

    /// <summary>
    /// Whether <see cref="SendEvent"/> has been called with this event since the game was started. In this game, that happens only while a
    /// guide runs.
    /// </summary>
    bool HasBeenFired(string eventName);
}

/// <summary>Passes events of the game to the script commands that wait for them.</summary>
public sealed class TxtEventService(World world) : ITxtEventService
{
    private readonly LiveList<ITxtEventReceiver> _listeners = new();
    private readonly HashSet<string> _eventHistory = [];

    public void AddListener(ITxtEventReceiver receiver) => _listeners.Add(receiver);
    public void RemoveListener(ITxtEventReceiver receiver) => _listeners.Remove(receiver);
    public bool HasBeenFired(string eventName) => _eventHistory.Contains(eventName);

    public void SendEvent(string eventName)
    {
        _eventHistory.Add(eventName);
        _listeners.Each(world.Log, eventName, static (listener, name) => listener.OnEvent(name), "Event for a script");
    }
}
