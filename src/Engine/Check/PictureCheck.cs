namespace Pax.Engine;

/// <summary>Every picture can be drawn.</summary>
internal sealed class PictureCheck : IContentCheck
{
    public void Run(ContentReport report)
    {
        foreach (var file in report.FilesIn("pictures", "*.svg"))
            report.Try(file, () => report.World.Pictures.SizeOf(Path.ChangeExtension(Path.GetRelativePath("pictures", file), null).Replace('\\', '/')));
    }
}
