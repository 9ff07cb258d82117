using Pax.Engine;

namespace Torvane.Pax.Game;

/// <summary>A room with a queue.</summary>
public interface IQueueZone { ZoneQueueSubController GetZoneQueueSubController(); }

/// <summary>Decides whether the first person in a room's queue may enter now.</summary>
public interface IZoneQueueConditionsController { bool ShouldDequeue { get; } }

/// <summary>Always lets the first person enter.</summary>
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

/// <summary>The queue of a room. A room whose view has no places for a queue has none, and nobody can join.</summary>
public sealed class ZoneQueueSubController(IZoneQueueConditionsController queueConditions, Log log)
{
    private readonly LiveList<IZoneQueueEventsListener> _listeners = new();

    public QueueController? queueController { get; private set; }
    public bool HasQueue => queueController is not null;
    public int Length => queueController?.QueueCount ?? 0;
    public bool IsFull => queueController?.IsFull ?? true;
    public bool IsOpen => queueController?.IsOpen ?? false;

    /// <param name="hasTimeOut">
    /// Whether people leave when they have waited for too long. Each person needs a time-out of his own.
    /// </param>
    public void BindView(IQueueView? queueView, bool shouldStartOpen, bool hasTimeOut)
    {
        if (queueView is null) return;
        var model = hasTimeOut ? new QueueModel(queueView.Capacity, QueueModel.OwnTimeOutOfEachPerson) : new QueueModel(queueView.Capacity);
        BindViewFromModel(model, queueView);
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
        if (queueController is not { IsOpen: true, IsFull: false } queue) return false;
        if (!queue.Enqueue(person)) return false;
        _listeners.Each(log, person, static (listener, person) => listener.OnEnter(person), "Queue");
        return true;
    }

    /// <summary>Lets the first person enter, if the room's conditions allow it, and the others move up. False if nobody enters.</summary>
    public bool TryToDequeue()
    {
        if (queueController is not { IsOpen: true, QueueCount: > 0 } queue) return false;
        if (!queueConditions.ShouldDequeue) return false;
        if (queue.Dequeue() is not { } person) return false;
        _listeners.Each(log, person, static (listener, person) => listener.OnDequeue(person), "Queue");
        queue.AdvanceQueue();
        return true;
    }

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
