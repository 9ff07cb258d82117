namespace Pax.Engine;

/// <summary>Every sound can be played, and no other has its name.</summary>
internal sealed class SoundCheck : IContentCheck
{
    public void Run(ContentReport report)
    {
        foreach (var file in report.Content.FilesIn("sounds", "*.ogg"))
        {
            report.Try(file, () => SoundClip.Read(report.Content.FullPath(file)));
            var first = report.World.Sound.Files[Path.GetFileNameWithoutExtension(file)];
            if (first != report.Content.FullPath(file)) report.Fault(file, $"{first} has the same name");
        }
    }
}
