namespace Pax.Engine;

/// <summary>Random numbers of a world. The same seed gives the same numbers.</summary>
public sealed class RandomSource(int seed)
{
    /// <summary>Number of steps between 0 and 1 that a float can tell apart.</summary>
    private const int StepsOfUnit = 1 << 24;

    private readonly Random _random = new(seed);

    /// <summary>A random whole number from min to max − 1. If both are equal, that number. If min is the larger one, the two are swapped.</summary>
    public int Int(int min, int max) => min == max ? min : _random.Next(Math.Min(min, max), Math.Max(min, max));

    /// <summary>A random number from min to max, both included.</summary>
    public float Float(float min, float max) => min + (max - min) * Unit();

    /// <summary>A random number from 0 to 1, both included.</summary>
    public float Unit() => _random.Next(0, StepsOfUnit + 1) / (float)StepsOfUnit;

    /// <summary>True with this probability: 0 is never, 1 is always.</summary>
    public bool Succeeds(float chance) => chance > 0 && chance >= Unit();

    public T Pick<T>(IReadOnlyList<T> items) => items[Int(0, items.Count)];
}
