using Xunit.Abstractions;

[assembly: TestCollectionOrderer("Pax.Tests.LongestFirst", "Pax.Tests")]

namespace Pax.Tests;

/// <summary>
/// Marks a class with slow tests. It starts before the others, so that it doesn't run alone on one core when they have finished.
/// </summary>
[AttributeUsage(AttributeTargets.Class)]
internal sealed class TakesLongAttribute : Attribute;

/// <summary>Runs the classes with <see cref="TakesLongAttribute"/> first, then all others by name.</summary>
public sealed class LongestFirst : ITestCollectionOrderer
{
    public IEnumerable<ITestCollection> OrderTestCollections(IEnumerable<ITestCollection> collections)
    {
        var slowClasses = typeof(LongestFirst).Assembly.GetTypes()
            .Where(type => type.IsDefined(typeof(TakesLongAttribute), inherit: false)).Select(type => type.FullName!).ToList();
        return collections.OrderByDescending(IsSlow).ThenBy(tests => tests.DisplayName, StringComparer.Ordinal);

        bool IsSlow(ITestCollection tests) =>
            slowClasses.Any(name => tests.DisplayName.EndsWith(' ' + name, StringComparison.Ordinal));
    }
}
