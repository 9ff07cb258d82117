namespace Pax.Engine;

/// <summary>
/// A value of a graph, known by its name. What an action is set up with is one too: a constant is a variable without a name,
/// so `seconds = 3` and `seconds = _patience` both fit.
/// </summary>
public abstract class Variable(string name)
{
    public string Name { get; } = name;

    /// <summary>Back to what it was at first.</summary>
    internal abstract void Reset();

    /// <summary>Gets the value of the one with its name in another graph, if there is one.</summary>
    internal abstract void TakeFrom(Graph other);
}

public sealed class Variable<T>(string name, T value) : Variable(name)
{
    private readonly T _first = value;

    public T Value { get; set; } = value;

    internal override void Reset() => Value = _first;

    internal override void TakeFrom(Graph other)
    {
        if (other.Find<T>(Name) is { } same) Value = same.Value;
    }

    public static implicit operator Variable<T>(T constant) => new("", constant);
}

/// <summary>An event that an action sends to its own graph; which one, the graph says.</summary>
public sealed record GraphEvent(string Name)
{
    public static implicit operator GraphEvent(string name) => new(name);
}
