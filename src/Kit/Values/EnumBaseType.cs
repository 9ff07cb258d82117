using System.Reflection;
using Pax.Engine;

namespace Torvane.Lang;

/// <summary>
/// A named value that its type declares as a public static field. Each is one object, so `==` compares them; numbers are
/// unique across all such types, in the order of creation.
/// </summary>
public abstract class EnumBaseType(string name) : IComparable<EnumBaseType>
{
    private static int s_lastValue = -1;

    public int Value { get; } = Interlocked.Increment(ref s_lastValue);
    public string Name { get; } = name.ToUpperInvariant();

    /// <summary>The value of this type that stands for none.</summary>
    public abstract EnumBaseType GetDefaultValue();

    /// <summary>The latest comes first.</summary>
    public int CompareTo(EnumBaseType? other) => other is null ? -1 : other.Value.CompareTo(Value);
    public override string ToString() => Name;

    /// <summary>The declared value of that name in any case; else the type's default, and a logged error.</summary>
    public static T Parse<T>(string name, Log log) where T : EnumBaseType
    {
        const BindingFlags declared = BindingFlags.Public | BindingFlags.Static | BindingFlags.FlattenHierarchy;
        name = name.Trim();
        if (typeof(T).GetField(name, declared | BindingFlags.IgnoreCase)?.GetValue(null) is T value) return value;
        log.Error($"{name} is not defined for type {typeof(T).Name}");
        return (T)typeof(T).GetFields(declared).Select(field => field.GetValue(null)).OfType<T>().First().GetDefaultValue();
    }

    public static T[] Parse<T>(IEnumerable<string> names, Log log) where T : EnumBaseType =>
        [.. names.Select(name => Parse<T>(name, log))];
}
