using System.Numerics;

namespace Pax.Engine;

/// <summary>A ground with what stands on it, and the passages that lead out of it.</summary>
internal sealed class Floor(Ground ground)
{
    public Box Area { get; } = ground.Area;
    public bool HasWalls { get; } = ground.HasWalls;
    public Clutter? Clutter { get; set; }
    public List<Passage> Passages { get; } = [];
}

/// <summary>A line that a way crosses somewhere between its ends, as whoever walks there sees them.</summary>
internal readonly record struct Gate(Vector2 Left, Vector2 Right)
{
    public Gate Turned => new(Right, Left);

    public Vector2 Nearest(Vector2 point)
    {
        var along = Right - Left;
        var length = along.LengthSquared();
        return length == 0 ? Left : Left + along * Math.Clamp(Vector2.Dot(point - Left, along) / length, 0, 1);
    }

    /// <summary>Both ends come nearer to the middle, at most up to it.</summary>
    public Gate Narrow(float byEnd)
    {
        var share = Math.Min(byEnd / Math.Max(Vector2.Distance(Left, Right), 0.001f), 0.5f);
        return new(Vector2.Lerp(Left, Right, share), Vector2.Lerp(Right, Left, share));
    }
}

/// <summary>Leads out of a floor by its near gate, and by the far one into the next. The way back is another one.</summary>
internal sealed class Passage(Gate near, Gate far, Floor into)
{
    public Gate Near => near;
    public Gate Far => far;
    public Floor Into => into;

    /// <summary>What a search knows: how long the way through here is, where it comes out, and what came before.</summary>
    public float Length { get; private set; }
    public Vector2 End { get; private set; }
    public Passage? Before { get; private set; }
    public bool IsDone { get; set; }

    public void Forget()
    {
        Length = float.PositiveInfinity;
        IsDone = false;
    }

    public void Reach(Vector2 from, float length, Passage? before)
    {
        var entry = near.Nearest(from);
        var end = far.Nearest(entry);
        length += Vector2.Distance(from, entry) + Vector2.Distance(entry, end);
        if (length < Length)
        {
            Length = length;
            End = end;
            Before = before;
        }
    }
}
