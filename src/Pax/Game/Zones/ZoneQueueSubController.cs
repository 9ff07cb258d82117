using Pax.Engine;

namespace Torvane.Pax.Game;

/// <summary>A room that people queue for.</summary>
public interface IQueueZone { ZoneQueueSubController GetZoneQueueSubController(); }

/// <summary>Whether the next one in the line can be served.</summary>
public interface IZoneQueueConditionsController { bool ShouldDequeue { get; } }

public sealed class DefaultZoneQueueConditionsController : IZoneQueueConditionsController
{
    public bool ShouldDequeue => true;
}

public interface IZoneQueueEventsListener
{
    void OnEnter(IQueueElement person);
    void OnDequeue(IQueueElement person);
    void OnForceExit(IQueueElement person);
    void OnOpen();
    void OnClose();
}

/// <summary>The queue in front of a room. Without one, nobody gets in.</summary>
public sealed class ZoneQueueSubController(IZoneQueueConditionsController queueConditions, Log log)
{
    private readonly LiveList<IZoneQueueEventsListener> _listeners = new();

    public QueueController? queueController { get; private set; }
    public bool HasQueue => queueController is not null;
    public int Length => queueController?.QueueCount ?? 0;
    public bool IsFull => queueController?.IsFull ?? true;
    public bool IsOpen => queueController?.IsOpen ?? false;

    /// <summary>Makes the line that stands at these places. Without any, there is none.</summary>
    /// <param name="hasTimeOut">
    /// People lose their patience, each after his own time. The line itself has none to give: whoever names no time gives up at once.
    /// </param>
    public void BindView(IQueueView? queueView, bool shouldStartOpen, bool hasTimeOut)
    {
        if (queueView is null) return;
        BindViewFromModel(hasTimeOut ? new QueueModel(queueView.Capacity, 0) : new QueueModel(queueView.Capacity), queueView);
        if (shouldStartOpen) queueController?.Open();
    }

    public void BindViewFromModel(QueueModel model, IQueueView queueView)
    {
        queueController = new QueueController(model, queueView, log);
        queueController.Initialize();
    }

    public void UnbindView()
    {
        queueController?.Close();
        queueController = null;
    }

    public void Open()
    {
        queueController?.Open();
        _listeners.Each(log, 0, static (listener, _) => listener.OnOpen(), "Queue");
    }

    public void Close()
    {
        queueController?.Close();
        _listeners.Each(log, 0, static (listener, _) => listener.OnClose(), "Queue");
    }

    public bool TryToEnqueue(IQueueElement person)
    {
        if (queueController is not { IsOpen: true, IsFull: false } queue || !queue.Enqueue(person)) return false;
        _listeners.Each(log, person, static (listener, person) => listener.OnEnter(person), "Queue");
        return true;
    }

    public bool TryToDequeue()
    {
        if (queueController is not { IsOpen: true, QueueCount: > 0 } queue || !queueConditions.ShouldDequeue) return false;
        if (queue.Dequeue() is not { } person) return false;
        _listeners.Each(log, person, static (listener, person) => listener.OnDequeue(person), "Queue");
        queue.AdvanceQueue();
        return true;
    }

    /// <summary>Out of the line from any place; those behind move up.</summary>
    public void ForceExit(IQueueElement person)
    {
        queueController?.Remove(person);
        queueController?.AdvanceQueue();
        _listeners.Each(log, person, static (listener, person) => listener.OnForceExit(person), "Queue");
    }

    public bool IsEnqueued(IQueueElement person) => queueController?.IsEnqueued(person) ?? false;
    public void Tick(float deltaTime) => queueController?.Tick(deltaTime);
    public void AddZoneQueueListener(IZoneQueueEventsListener listener) => _listeners.Add(listener);
    public void RemoveZoneQueueListener(IZoneQueueEventsListener listener) => _listeners.Remove(listener);
}
