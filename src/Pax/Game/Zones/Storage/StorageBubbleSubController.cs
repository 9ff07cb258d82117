using System.Numerics;
using Pax.Engine;

namespace Torvane.Pax.Game;

/// <summary>What a sign over a zone says of one kind of paper: how many, and of how many if that matters.</summary>
public readonly record struct StorageElementData(int current, int total = 0, bool showTotal = false);

public interface IStorageBubbleElementsProvider { Dictionary<string, StorageElementData> GetElementsToDisplay(); }

/// <summary>The signs over a zone that show what lies in it, or what it needs. Papers fly into them and out of them.</summary>
public sealed class StorageBubbleSubController(ZoneSigns signs, Log log)
{
    private readonly Dictionary<string, (StorageBubbleView View, IStorageBubbleElementsProvider Elements)> _bubbles = [];

    /// <summary>It floats over whoever works there, not over the zone.</summary>
    public bool BindToEmployee { get; set; }

    /// <summary>What it shows stays as it is.</summary>
    public bool IgnoreRefresh { get; set; }

    public void SetupBubble(IStorageBubbleElementsProvider elements, string bubbleId)
    {
        if (!_bubbles.ContainsKey(bubbleId) && signs.StorageBubbles.Spawn() is { } view) _bubbles.Add(bubbleId, (view, elements));
    }

    public void Bind(SceneObject? anchor, string bubbleId) => GetBubble(bubbleId)?.Follow(anchor);

    /// <summary>A sign that fails keeps no paper from its way.</summary>
    public void Refresh()
    {
        if (IgnoreRefresh) return;
        foreach (var (view, elements) in _bubbles.Values)
        {
            try { view.Show(elements.GetElementsToDisplay()); }
            catch (Exception exception) { log.ErrorOnce(exception, $"The sign over {elements}"); }
        }
    }

    public StorageBubbleView? GetBubble(string bubbleId)
    {
        if (_bubbles.TryGetValue(bubbleId, out var bubble)) return bubble.View;
        log.Error($"bubble {bubbleId} does not exist");
        return null;
    }

    public void SetAnimateIdle(bool animate, string bubbleId) => GetBubble(bubbleId)?.AnimatesIdle = animate;

    /// <summary>A paper flies from a point into the bubble. Without a bubble it has arrived already.</summary>
    public void GrabDocumentsSequence(string documentType, Vector3 source, string bubbleId, Action? whenThere = null) =>
        Fly(documentType, source, GetBubble(bubbleId)?.Anchor?.Position, whenThere);

    public void DeliverDocumentsSequence(string documentType, Vector3 destination, string bubbleId, Action? whenThere = null) =>
        Fly(documentType, GetBubble(bubbleId)?.Anchor?.Position, destination, whenThere);

    public void Dispose()
    {
        foreach (var (view, _) in _bubbles.Values) signs.StorageBubbles.Despawn(view);
        _bubbles.Clear();
    }

    private void Fly(string documentType, Vector3? from, Vector3? to, Action? whenThere)
    {
        if (from is { } start && to is { } end) signs.Fly(documentType, start, end, whenThere);
        else whenThere?.Invoke();
    }
}
