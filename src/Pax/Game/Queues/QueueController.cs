using System.Numerics;
using Pax.Engine;

namespace Torvane.Queues;

/// <summary>Whoever can wait in a line.</summary>
public interface IQueueElement
{
    /// <summary>It waits as long as it likes itself, not as long as the queue allows.</summary>
    bool HasCustomTimeOut { get; }
    void OnAssignQueuePosition(Vector3 worldPosition);
    void OnFinishQueue();
    void OnCloseQueue();
    void OnQueueWaitTimeOut();

    /// <summary>In seconds.</summary>
    float GetCustomTimeOut();
}

/// <summary>The places where a line stands.</summary>
public interface IQueueView
{
    int Capacity { get; }
    void Initialize();
    Vector3 GetQueueWorldPosition(int index);
    Quaternion GetQueueWorldRotation(int index);
    Vector3 GetEntryWorldPoint();
    Quaternion GetEntryWorldRotation();
}

public sealed class QueueModel(int capacity)
{
    public QueueModel(int capacity, float timeOutDuration) : this(capacity)
    {
        hasTimeOut = true;
        this.timeOutDuration = timeOutDuration;
    }

    public readonly int capacity = capacity;
    public readonly bool hasTimeOut;

    /// <summary>Seconds that those wait who have no limit of their own.</summary>
    public readonly float timeOutDuration;
}

/// <summary>First come, first served. Whoever waits too long is told once, and stays until somebody takes it out.</summary>
public sealed class QueueController(QueueModel model, IQueueView view, Log log)
{
    public const float NO_TIME = -1;

    private readonly LiveList<Stay> _line = new();

    private sealed class Stay(IQueueElement element)
    {
        public readonly IQueueElement Element = element;
        public float Seconds;
        public bool WasToldTimeOut;
        public bool IsOver;
    }

    public bool IsOpen { get; private set; }
    public int QueueCount => _line.Count;
    public int Capacity => model.capacity;
    public bool IsFull => QueueCount >= Capacity;

    public void Initialize() => view.Initialize();
    public void Open() => IsOpen = true;

    public void Close()
    {
        IsOpen = false;
        while (_line.Count > 0)
        {
            var last = _line[^1].Element;
            Tell(last, static one => one.OnCloseQueue());
            Remove(last);
        }
    }

    /// <summary>Whoever fails holds up nobody else in the line.</summary>
    private void Tell(IQueueElement element, Action<IQueueElement> call)
    {
        try { call(element); }
        catch (Exception exception) { log.Error(exception, $"{element} in a queue"); }
    }

    public bool Enqueue(IQueueElement element)
    {
        if (!IsOpen) return Refuse("Queue is closed, it must be openned first.");
        if (IsFull) return Refuse("Queue is full.");
        if (IsEnqueued(element)) return Refuse("Element is already inside that queue.");
        _line.Add(new Stay(element));
        Place(_line.Count - 1);
        return true;
    }

    private bool Refuse(string reason)
    {
        log.Error($"Unable to enqueue new element in queue. {reason}");
        return false;
    }

    /// <summary>Takes out the first one. The others stay where they stand until the queue advances.</summary>
    public IQueueElement? Dequeue()
    {
        if (!IsOpen) log.Error("Unable to dequeue new element in queue. Queue is closed, it must be openned first.");
        else if (_line.Count == 0) log.Error("No queue element to dequeue. Queue is empty.");
        else
        {
            var first = _line[0].Element;
            Remove(first);
            first.OnFinishQueue();
            return first;
        }
        return null;
    }

    /// <summary>Nobody is told, and nobody moves up.</summary>
    public void Remove(IQueueElement element)
    {
        if (Find(element) is not { } stay) return;
        stay.IsOver = true;
        _line.Remove(stay);
    }

    public void AdvanceQueue()
    {
        for (var i = 0; i < _line.Count; i++) Place(i);
    }

    private void Place(int index)
    {
        var place = view.GetQueueWorldPosition(index);
        Tell(_line[index].Element, one => one.OnAssignQueuePosition(place));
    }

    public void Tick(float deltaTime)
    {
        if (!model.hasTimeOut) return;
        foreach (var stay in _line)
        {
            if (stay.IsOver) continue;
            stay.Seconds += deltaTime;
            var limit = stay.Element.HasCustomTimeOut ? stay.Element.GetCustomTimeOut() : model.timeOutDuration;
            if (stay.WasToldTimeOut || stay.Seconds < limit) continue;
            stay.WasToldTimeOut = true;
            Tell(stay.Element, static one => one.OnQueueWaitTimeOut());
        }
    }

    public bool IsEnqueued(IQueueElement element) => Find(element) is not null;
    public IQueueElement? ElementAt(int index) => index >= 0 && index < _line.Count ? _line[index].Element : null;
    public IQueueElement? FindFirstQueueElement() => ElementAt(0);
    public float GetTimeWaitingInQueue(IQueueElement element) => Find(element)?.Seconds ?? NO_TIME;

    public Vector3 GetEntryPosition() => view.GetEntryWorldPoint();
    public Quaternion GetEntryRotation() => view.GetEntryWorldRotation();
    public Vector3 GetPosition(int index) => view.GetQueueWorldPosition(index);

    private Stay? Find(IQueueElement element)
    {
        for (var i = 0; i < _line.Count; i++)
            if (ReferenceEquals(_line[i].Element, element)) return _line[i];
        return null;
    }
}
