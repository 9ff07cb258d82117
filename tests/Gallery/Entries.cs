using System.Reflection;
using Pax.Engine;

namespace Pax.Gallery;

/// <summary>
/// Marks a class with entries of the gallery. It has a public static dictionary `All`, which maps each name to an action that builds the entry in
/// an empty world.
/// </summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class EntriesAttribute : Attribute;

/// <summary>All entries of the gallery that have a single name. <see cref="SingleEntries"/> has those with two words.</summary>
public static class Entries
{
    public static IReadOnlyDictionary<string, Action<World>> All { get; } = Assembly.GetExecutingAssembly().GetTypes()
        .Where(type => type.IsDefined(typeof(EntriesAttribute)))
        .SelectMany(type => (Dictionary<string, Action<World>>)type.GetField("All")!.GetValue(null)!)
        .ToDictionary();
}
