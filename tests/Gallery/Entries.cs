using System.Reflection;
using Pax.Engine;

namespace Pax.Gallery;

/// <summary>A class with things to look at: a public static dictionary `All` from a name to what builds it in an empty world.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class EntriesAttribute : Attribute;

public static class Entries
{
    public static IReadOnlyDictionary<string, Action<World>> All { get; } = Assembly.GetExecutingAssembly().GetTypes()
        .Where(type => type.IsDefined(typeof(EntriesAttribute)))
        .SelectMany(type => (Dictionary<string, Action<World>>)type.GetField("All")!.GetValue(null)!)
        .ToDictionary();
}
