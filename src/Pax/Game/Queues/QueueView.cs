using System.Numerics;
using Pax.Engine;

namespace Torvane.Queues;

/// <summary>
/// The places of a queue as scene objects: each child is one place, beginning with the front of the queue. The last child is the entry,
/// where people join.
/// </summary>
public sealed class QueueView : Component, IQueueView
{
    public static readonly Vector3 INVALID_QUEUE_POSITION = new(1000, 1000, 1000);
    public static readonly Quaternion INVALID_QUEUE_ROTATION = new(1000, 1000, 1000, 1000);

    public int Capacity => Math.Max(0, Object.Children.Count - 1);

    public void Initialize()
    {
        for (var i = 0; i < Object.Children.Count; i++) Object.Children[i].Name = i < Capacity ? $"{i + 1:00}" : "Entry";
    }

    /// <summary>Position of the place with this index. An index beyond the last place gives the last one.</summary>
    public Vector3 GetQueueWorldPosition(int index) => FindPlace(index)?.Position ?? INVALID_QUEUE_POSITION;
    public Quaternion GetQueueWorldRotation(int index) => FindPlace(index)?.Rotation ?? INVALID_QUEUE_ROTATION;
    public Vector3 GetEntryWorldPoint() => Entry?.Position ?? INVALID_QUEUE_POSITION;
    public Quaternion GetEntryWorldRotation() => Entry?.Rotation ?? INVALID_QUEUE_ROTATION;

    private SceneObject? Entry => Object.Children.Count > 0 ? Object.Children[^1] : null;
    private SceneObject? FindPlace(int index) => Capacity > 0 ? Object.Children[Math.Clamp(index, 0, Capacity - 1)] : null;
}
