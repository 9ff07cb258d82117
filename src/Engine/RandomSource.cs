namespace Pax.Engine;

/// <summary>The world's chance. The same seed gives the same game.</summary>
public sealed class RandomSource(int seed)
{
    private readonly Random _random = new(seed);

    /// <summary>From min up to, not including, max; equal bounds give that bound.</summary>
    public int Int(int min, int max) => min == max ? min : _random.Next(Math.Min(min, max), Math.Max(min, max));

    /// <summary>From min to max, both included.</summary>
    public float Float(float min, float max) => min + (max - min) * Unit();

    /// <summary>From 0 to 1, both included.</summary>
    public float Unit() => _random.Next(0, (1 << 24) + 1) / (float)(1 << 24);

    /// <summary>So often of all times; a chance of 0 never does.</summary>
    public bool Succeeds(float chance) => chance > 0 && chance >= Unit();

    public T Pick<T>(IReadOnlyList<T> items) => items[Int(0, items.Count)];
}
