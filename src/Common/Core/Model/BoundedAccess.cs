namespace Torvane.Core;

public static class BoundedAccess
{
    /// <summary>The element at this index, or the fallback if there is none.</summary>
    public static T At<T>(this IReadOnlyList<T>? list, int index, T fallback) =>
        list is not null && index >= 0 && index < list.Count ? list[index] : fallback;
}
