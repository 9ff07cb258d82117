namespace Torvane.Core;

public static class BoundedAccess
{
    /// <summary>The entry at that place, or the fallback outside the list: rows hold lists that run side by side, some shorter.</summary>
    public static T At<T>(this IReadOnlyList<T>? list, int index, T fallback) =>
        list is not null && index >= 0 && index < list.Count ? list[index] : fallback;
}
