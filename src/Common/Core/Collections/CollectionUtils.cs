using Pax.Engine;

namespace Torvane.Modules.CollectionUtils;

public static class Extensions
{
    /// <summary>A random element, or the default value of the type if the list is empty.</summary>
    public static T? GetRandom<T>(this IReadOnlyList<T> list, RandomSource random) =>
        list.Count == 0 ? default : random.Pick(list);
}

public static class IEnumerableExtensions
{
    public static void Shuffle<T>(this IList<T> list, RandomSource random)
    {
        for (var last = list.Count - 1; last > 0; last--)
        {
            var other = random.Int(0, last + 1);
            (list[last], list[other]) = (list[other], list[last]);
        }
    }
}
