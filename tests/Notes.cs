namespace Pax.Tests;

internal static class Notes
{
    /// <summary>What was noted since the last time.</summary>
    public static string TakeAll(this List<string> notes, string between = ", ")
    {
        var text = string.Join(between, notes);
        notes.Clear();
        return text;
    }
}
