namespace Pax.Engine;

/// <summary>Every JSON file can be read, and names nothing twice.</summary>
internal sealed class JsonCheck : IContentCheck
{
    public void Run(ContentReport report)
    {
        foreach (var file in report.Content.FilesIn("", "*.json")) report.Read(file);
    }
}
