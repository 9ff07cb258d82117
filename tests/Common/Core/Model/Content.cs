using Newtonsoft.Json.Linq;

namespace Pax.Tests.Core.Model;

internal static class Content
{
    /// <summary>All tables in `content/tables` as one JSON document, with a member for each table.</summary>
    public static JObject Tables()
    {
        var folder = new DirectoryInfo(AppContext.BaseDirectory);
        while (!File.Exists(Path.Combine(folder.FullName, "Pax.slnx"))) folder = folder.Parent!;
        return new JObject(Directory.GetFiles(Path.Combine(folder.FullName, "content", "tables")).Select(file =>
            new JProperty(Path.GetFileNameWithoutExtension(file), JObject.Parse(File.ReadAllText(file)))));
    }
}
