using Pax.Engine;

namespace Pax.Tests.Engine;

public class FilesTests
{
    [Fact]
    public void What_is_kept_comes_back_in_the_next_run_and_no_path_leaves_the_folder()
    {
        var folder = Directory.CreateTempSubdirectory("pax-").FullName;
        try
        {
            using (var world = new World(new WorldOptions { DataFolder = folder }))
            {
                world.Files.Write("Save/a.json", [1, 2]);
                world.App.Quitting += () => world.Preferences.Set("Quits", 1);
                world.App.Quit();
            }
            using var next = new World(new WorldOptions { DataFolder = folder });
            Assert.Equal([1, 2], next.Files.Read("Save/a.json")!);
            Assert.Equal(1, next.Preferences.GetInt("Quits"));
            Assert.Throws<ArgumentException>(() => next.Files.Read("../other/a.json"));
            Assert.Throws<ArgumentException>(() => next.Files.Read($"../{Path.GetFileName(folder)}2/a.json"));
        }
        finally { Directory.Delete(folder, recursive: true); }
    }
}
