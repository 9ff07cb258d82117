namespace Pax.Engine;

/// <summary>
/// A named value of a graph. Parameters of actions have this type, too, so that they take a graph's variable or a constant:
/// `seconds = _patience` or `seconds = 3`. A constant is a variable without a name.
/// </summary>
public abstract class Variable(string name)
{
    public string Name { get; } = name;
    internal abstract void Reset();
    internal abstract void TakeFrom(Graph other);
}

public sealed class Variable<T>(string name, T value) : Variable(name)
{
    private readonly T _initialValue = value;

    public T Value { get; set; } = value;

    internal override void Reset() => Value = _initialValue;

    internal override void TakeFrom(Graph other)
    {
        if (other.Find<T>(Name) is { } same) Value = same.Value;
    }

    public static implicit operator Variable<T>(T constant) => new("", constant);
}

/// <summary>Parameter of an action: the name of an event that the action sends to its own graph.</summary>
public sealed record GraphEvent(string Name)
{
    public static implicit operator GraphEvent(string name) => new(name);
}
