namespace Pax.Engine;

/// <summary>Every sound can be played.</summary>
internal sealed class SoundCheck : IContentCheck
{
    public void Run(ContentReport report)
    {
        foreach (var file in report.FilesIn("sounds", "*.ogg")) report.Try(file, () => SoundClip.Read(report.FullPath(file)));
    }
}
