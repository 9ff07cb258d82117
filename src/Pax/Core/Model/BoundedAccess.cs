namespace Torvane.Core;

public static class BoundedAccess
{
    /// <summary>The fallback outside the list: rows hold lists that run side by side, and some are shorter.</summary>
    public static T At<T>(this IReadOnlyList<T>? list, int index, T fallback) =>
        list is not null && index >= 0 && index < list.Count ? list[index] : fallback;
}
