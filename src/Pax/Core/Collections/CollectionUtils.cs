using Pax.Engine;

namespace Torvane.Modules.CollectionUtils;

/// <summary>What nothing fits, or an empty collection, gives the default value.</summary>
public static class DictionaryExtensions
{
    public static K? FindKey<K, V>(this IReadOnlyDictionary<K, V> dictionary, Func<V, bool> predicate) =>
        dictionary.FirstOrDefault(entry => predicate(entry.Value)).Key;

    public static V? FindValue<K, V>(this IReadOnlyDictionary<K, V> dictionary, Func<V, bool> predicate) =>
        dictionary.Values.FirstOrDefault(predicate);

    public static List<K> FindAllKeys<K, V>(this IReadOnlyDictionary<K, V> dictionary, Func<V, bool> predicate) =>
        [.. dictionary.Where(entry => predicate(entry.Value)).Select(entry => entry.Key)];

    public static List<V> FindAllValues<K, V>(this IReadOnlyDictionary<K, V> dictionary, Func<V, bool> predicate) =>
        [.. dictionary.Values.Where(predicate)];

    public static K? GetRandomKey<K, V>(this IReadOnlyDictionary<K, V> dictionary, RandomSource random) =>
        dictionary.ElementAtOrDefault(random.Int(0, dictionary.Count)).Key;

    public static V? GetRandomValue<K, V>(this IReadOnlyDictionary<K, V> dictionary, RandomSource random) =>
        dictionary.ElementAtOrDefault(random.Int(0, dictionary.Count)).Value;
}

public static class Extensions
{
    public static T? GetRandom<T>(this IReadOnlyList<T> list, RandomSource random) =>
        list.Count == 0 ? default : random.Pick(list);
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
