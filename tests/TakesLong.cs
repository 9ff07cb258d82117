using Xunit.Abstractions;

[assembly: TestCollectionOrderer("Pax.Tests.LongestFirst", "Pax.Tests")]

namespace Pax.Tests;

/// <summary>For a class of tests that would keep one core busy after all others have finished: it begins before them.</summary>
[AttributeUsage(AttributeTargets.Class)]
internal sealed class TakesLongAttribute : Attribute;

public sealed class LongestFirst : ITestCollectionOrderer
{
    public IEnumerable<ITestCollection> OrderTestCollections(IEnumerable<ITestCollection> collections)
    {
        var longOnes = typeof(LongestFirst).Assembly.GetTypes()
            .Where(type => type.IsDefined(typeof(TakesLongAttribute), inherit: false)).Select(type => type.FullName!).ToList();
        return collections.OrderBy(one => !longOnes.Any(name => one.DisplayName.EndsWith(' ' + name, StringComparison.Ordinal)))
            .ThenBy(one => one.DisplayName, StringComparer.Ordinal);
    }
}
