namespace Pax.Tests;

internal static class Notes
{
    /// <summary>Returns all notes as one text, and clears the list.</summary>
    public static string TakeAll(this List<string> notes, string between = ", ")
    {
        var text = string.Join(between, notes);
        notes.Clear();
        return text;
    }
}
