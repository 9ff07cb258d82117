using Pax.Engine;

namespace Pax.Tests.Engine;

public sealed class ContentFolderTests
{
    [Fact]
    public void Only_files_inside_the_content_folder_can_be_read()
    {
        using var folder = new TestFolder();
        string[] files = ["content/story/b.txt", "content/story/a.txt", "content/c.txt", "content-2/secret.txt", "secret.txt"];
        foreach (var file in files) folder.Write(file, file);
        var content = new ContentFolder(Path.Combine(folder.FullName, "content"));

        Assert.Equal(["c.txt", "story/a.txt", "story/b.txt"], content.FilesIn("", "*.txt"));
        Assert.Empty(content.FilesIn("nowhere", "*.txt"));
        Assert.Equal("content/story/b.txt", content.ReadText("story/b.txt"));
        string[] others = ["d.txt", "story", "c.txt\0", "../secret.txt", "../content-2/secret.txt", $"{folder.FullName}/secret.txt"];
        foreach (var path in others)
            Assert.Equal((null, false), (content.ReadText(path), content.Has(path)));
    }
}
