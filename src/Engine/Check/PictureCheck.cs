using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Pax.Engine;

/// <summary>Every picture can be drawn.</summary>
internal sealed class PictureCheck : IContentCheck
{
    public void Run(ContentReport report)
    {
        const string folder = "pictures/", names = "pictures/names.json";
        foreach (var file in report.Content.FilesIn(folder, "*.svg"))
            Draw(file, Path.ChangeExtension(file, null)[folder.Length..]);
        if (report.Read(names) is not JObject recipes) return;
        foreach (var (name, recipe) in recipes) Draw($"{names}:{((IJsonLineInfo)recipe!).LineNumber}", name);

        void Draw(string place, string name) => report.Try(place, () => report.World.Pictures.SizeOf(name));
    }
}
