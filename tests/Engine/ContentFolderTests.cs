using Pax.Engine;

namespace Pax.Tests.Engine;

public sealed class ContentFolderTests : IDisposable
{
    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory();

    public void Dispose() => _folder.Delete(recursive: true);

    [Fact]
    public void Files_are_found_by_their_path_and_none_outside_the_folder()
    {
        var content = new ContentFolder(_folder.CreateSubdirectory("content").FullName);
        string[] files = ["content/story/b.txt", "content/story/a.txt", "content/c.txt", "content-2/secret.txt", "secret.txt"];
        foreach (var file in files)
        {
            Directory.CreateDirectory(Path.GetDirectoryName(Path.Combine(_folder.FullName, file))!);
            File.WriteAllText(Path.Combine(_folder.FullName, file), file);
        }
        Assert.Equal(["c.txt", "story/a.txt", "story/b.txt"], content.FilesIn("", "*.txt"));
        Assert.Empty(content.FilesIn("nowhere", "*.txt"));
        Assert.Equal("content/story/b.txt", content.ReadText("story/b.txt"));
        string[] others = ["d.txt", "story", "c.txt\0", "../secret.txt", "../content-2/secret.txt", $"{_folder.FullName}/secret.txt"];
        foreach (var path in others)
            Assert.Equal((null, false), (content.ReadText(path), content.Has(path)));
    }
}
