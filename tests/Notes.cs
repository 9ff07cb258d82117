namespace Pax.Tests;

internal static class Notes
{
    public static string TakeAll(this List<string> notes, string between = ", ")
    {
        var text = string.Join(between, notes);
        notes.Clear();
        return text;
    }
}
