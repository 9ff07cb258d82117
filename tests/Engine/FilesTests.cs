using Pax.Engine;

namespace Pax.Tests.Engine;

public sealed class FilesTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("pax-").FullName;

    public void Dispose() => Directory.Delete(_folder, recursive: true);

    private World NewWorld() => new(new WorldOptions { DataFolder = _folder });

    [Fact]
    public void What_is_kept_comes_back_in_the_next_run_and_no_path_leaves_the_folder()
    {
        using (var world = NewWorld())
        {
            world.Files.Write("Save/a.json", [1, 2]);
            world.App.Quitting += () => world.Preferences.Set("Quits", 1);
            world.App.Quit();
        }
        using var next = NewWorld();
        Assert.Equal([1, 2], next.Files.Read("Save/a.json")!);
        Assert.Equal(1, next.Preferences.GetInt("Quits"));
        Assert.Throws<ArgumentException>(() => next.Files.Read("../other/a.json"));
        Assert.Throws<ArgumentException>(() => next.Files.Read($"../{Path.GetFileName(_folder)}2/a.json"));
    }

    [Fact]
    public void On_a_fresh_account_a_program_finds_its_folder_again_from_everywhere()
    {
        if (!OperatingSystem.IsLinux()) return;
        string[] names = ["HOME", "XDG_DATA_HOME"];
        var before = Array.ConvertAll(names, Environment.GetEnvironmentVariable);
        try
        {
            Environment.SetEnvironmentVariable("HOME", _folder);
            Environment.SetEnvironmentVariable("XDG_DATA_HOME", null);
            Assert.Equal($"{_folder}/.local/share/Cats", Files.UserFolder("Cats"));
        }
        finally
        {
            foreach (var (name, value) in names.Zip(before)) Environment.SetEnvironmentVariable(name, value);
        }
    }

    [Fact]
    public void On_a_full_disk_the_last_whole_file_stays()
    {
        if (!OperatingSystem.IsLinux()) return;
        using var world = NewWorld();
        var errors = new List<string>();
        world.Log.Line += (_, text) => errors.Add(text);
        world.Files.Write("save", [1]);
        Assert.Equal([1], world.Files.Read("save")!);

        File.CreateSymbolicLink(Path.Combine(_folder, "save.new"), "/dev/full");
        world.Files.Write("save", new byte[10_000]);

        Assert.Equal([1], world.Files.Read("save")!);
        Assert.Contains("save", Assert.Single(errors));
        Assert.False(File.Exists(Path.Combine(_folder, "save.new")));
    }

    /// <summary>Whoever is killed then would have the goods, and the price as well.</summary>
    [Fact]
    public async Task What_a_save_relies_on_is_written_before_it_also_when_the_disk_refused_it_at_first()
    {
        using var world = NewWorld();
        Assert.True(await world.Files.WriteBeforeSaves("account", () => [1]));
        var inTheWay = Path.Combine(_folder, "account.new");
        Directory.CreateDirectory(inTheWay);

        Assert.False(await world.Files.WriteBeforeSaves("account", () => [2]));
        Assert.False(await world.Files.WriteSave("save", () => [2]));
        Assert.True(await world.Files.Write("journal", [2]));
        Assert.False(world.Files.Exists("save"));

        Directory.Delete(inTheWay);
        Assert.True(await world.Files.WriteSave("save", () => [3]));
        Assert.Equal([2, 3], (byte[])[.. world.Files.Read("account")!, .. world.Files.Read("save")!]);
    }

    [Fact]
    public void Every_damaged_file_is_kept_aside()
    {
        using var world = NewWorld();
        foreach (byte content in new[] { 1, 2 })
        {
            world.Files.Write("save", [content]);
            world.Files.SetAside("save");
        }
        Assert.False(world.Files.Exists("save"));
        Assert.Equal([1, 2], Directory.GetFiles(_folder, "*.broken*").Order().SelectMany(File.ReadAllBytes));
    }

    [Fact]
    public void A_preference_that_a_full_disk_refused_is_written_at_the_end()
    {
        var inTheWay = Path.Combine(_folder, "preferences.json.new");
        using (var world = NewWorld())
        {
            Directory.CreateDirectory(inTheWay);
            world.Preferences.Set("Language", "ES");
            world.Step(0.1f);
            world.Files.Exists("anything"); // waits for the disk
            Directory.Delete(inTheWay);
            world.Step(0.1f);
        }
        using var next = NewWorld();
        Assert.Equal("ES", next.Preferences.GetText("Language"));
    }

    [Theory]
    [InlineData("")]
    [InlineData("\0\0\0\0")]
    [InlineData("{ \"Quits\": ")]
    [InlineData("{ \"Quits\": { \"a\": 1 } }")]
    public void Damaged_preferences_give_way_to_those_before(string damaged)
    {
        using (var world = NewWorld())
        {
            world.Preferences.Set("Quits", 1);
            world.Step(0.02f);
            world.Preferences.Set("Quits", 2);
        }
        File.WriteAllText(Path.Combine(_folder, "preferences.json"), damaged);
        using (var world = NewWorld())
        {
            Assert.Equal(1, world.Preferences.GetInt("Quits"));
            world.Preferences.Set("Quits", 3);
        }
        using var next = NewWorld();
        Assert.Equal(3, next.Preferences.GetInt("Quits"));
    }
}
