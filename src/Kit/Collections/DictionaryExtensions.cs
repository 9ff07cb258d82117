using Pax.Engine;

namespace Torvane.Modules.CollectionUtils;

/// <summary>Searches in dictionaries. Methods that return one key or value return the type's default if nothing is found.</summary>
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
