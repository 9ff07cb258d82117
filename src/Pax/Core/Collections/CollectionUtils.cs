using Pax.Engine;

namespace Torvane.Modules.CollectionUtils;

/// <summary>What nothing fits, or an empty collection, gives the default value.</summary>
public static class DictionaryExtensions
{
    public static TKey? FindKey<TKey, TValue>(this IReadOnlyDictionary<TKey, TValue> dictionary, Func<TValue, bool> predicate) =>
        dictionary.FirstOrDefault(entry => predicate(entry.Value)).Key;

    public static TValue? FindValue<TKey, TValue>(this IReadOnlyDictionary<TKey, TValue> dictionary, Func<TValue, bool> predicate) =>
        dictionary.Values.FirstOrDefault(predicate);

    public static List<TKey> FindAllKeys<TKey, TValue>(this IReadOnlyDictionary<TKey, TValue> dictionary, Func<TValue, bool> predicate) =>
        [.. dictionary.Where(entry => predicate(entry.Value)).Select(entry => entry.Key)];

    public static List<TValue> FindAllValues<TKey, TValue>(this IReadOnlyDictionary<TKey, TValue> dictionary, Func<TValue, bool> predicate) =>
        [.. dictionary.Values.Where(predicate)];

    public static TKey? GetRandomKey<TKey, TValue>(this IReadOnlyDictionary<TKey, TValue> dictionary, RandomSource random) =>
        dictionary.ElementAtOrDefault(random.Int(0, dictionary.Count)).Key;

    public static TValue? GetRandomValue<TKey, TValue>(this IReadOnlyDictionary<TKey, TValue> dictionary, RandomSource random) =>
        dictionary.ElementAtOrDefault(random.Int(0, dictionary.Count)).Value;
}

public static class Extensions
{
    public static T? GetRandom<T>(this IReadOnlyList<T> list, RandomSource random) => list.Count == 0 ? default : random.Pick(list);
}

public static class IEnumerableExtensions
{
    /// <summary>In place; every order is equally likely.</summary>
    public static void Shuffle<T>(this IList<T> list, RandomSource random)
    {
        for (var last = list.Count - 1; last > 0; last--)
        {
            var other = random.Int(0, last + 1);
            (list[last], list[other]) = (list[other], list[last]);
        }
    }
}
