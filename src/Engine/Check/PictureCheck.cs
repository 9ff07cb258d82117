using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Pax.Engine;

/// <summary>Every picture can be drawn.</summary>
internal sealed class PictureCheck : IContentCheck
{
    public void Run(ContentReport report)
    {
        foreach (var file in report.FilesIn("pictures", "*.svg"))
            report.Try(file, () => report.World.Pictures.SizeOf(Path.ChangeExtension(Path.GetRelativePath("pictures", file), null).Replace('\\', '/')));
        const string names = "pictures/names.json";
        if (!File.Exists(report.FullPath(names)) || report.Read(names) is not JObject recipes) return;
        foreach (var (name, recipe) in recipes) report.Try($"{names}:{((IJsonLineInfo)recipe!).LineNumber}", () => report.World.Pictures.SizeOf(name));
    }
}
