namespace Pax.Engine;

/// <summary>Checks that `.ogg` files contain complete Ogg Vorbis sounds, and that no two have the same name, even in different folders.</summary>
internal sealed class SoundCheck : IContentCheck
{
    public void Run(ContentReport report)
    {
        foreach (var clip in report.Content.FilesIn("sounds", "*.ogg").GroupBy(Path.GetFileNameWithoutExtension))
        {
            foreach (var file in clip) CheckFormat(report, file);
            foreach (var file in clip.Skip(1))
                report.Fault(file, $"{clip.First()} has the same name, and a clip is found by its name without the folder: rename one of them");
        }
    }

    private static void CheckFormat(ContentReport report, string file)
    {
        var path = report.Content.FullPath(file);
        try { SoundClip.Read(path); }
        catch (InvalidDataException)
        {
            report.Fault(file, "The file must be an Ogg Vorbis sound");
            return;
        }
        if (!HasEnd(File.ReadAllBytes(path))) report.Fault(file, "The sound is cut off: the end of the file is missing");
    }

    /// <summary>Whether the last page of an Ogg file is complete and marked as the last one of the sound.</summary>
    private static bool HasEnd(ReadOnlySpan<byte> ogg)
    {
        const int FlagsInPage = 5, PartCountInPage = 26, PartSizesInPage = 27, LastPageFlag = 4;
        var page = ogg[ogg.LastIndexOf("OggS"u8)..];
        if (page.Length < PartSizesInPage) return false;
        var headerSize = PartSizesInPage + page[PartCountInPage];
        if (page.Length < headerSize) return false;
        var pageSize = headerSize;
        foreach (var partSize in page[PartSizesInPage..headerSize]) pageSize += partSize;
        return page.Length >= pageSize && (page[FlagsInPage] & LastPageFlag) != 0;
    }
}
