using Pax.Engine;
using Pax.Tests.Online;
using Torvane.Online;

namespace Pax.Tests.Kit;

public sealed class BundleTests : SceneTest
{
    private const string Drawings = """{"cat":"<svg/>"}""";
    private const uint Crc = 0xe6df34c8;

    private sealed class Host : Component;

    [Fact]
    public void A_bundle_is_fetched_once_and_only_a_whole_one_counts()
    {
        var answers = new Queue<string?>(["404 gone", """{"cat":"<svg>"}""", null, Drawings]);
        var server = new ScriptedServer(_ => answers.Dequeue());
        using var http = new Http(World, server);
        var host = Scene.Add<Host>();
        var failures = new List<string>();
        var config = new RepositoryConfig(host, "pictures", "https://example.org/pictures", 0xA1, 3, Crc, failure => failures.Add($"{failure}"));
        var bundles = new BundleRepositories(http);
        var pictures = bundles.CreateNewBundleRepositoryWithConfig(config)!;
        Assert.Null(bundles.CreateNewBundleRepositoryWithConfig(config));

        for (var attempt = 0; attempt < 4; attempt++)
        {
            Assert.False(bundles.IsRepositoryInitializated("pictures"));
            pictures.InitializeRepositoryTask().Run();
            World.Play(0.5);
        }
        Assert.Equal(3, failures.Count);
        Assert.All(failures, failure => Assert.Contains("https://example.org/pictures", failure));
        Assert.Equal(("<svg/>", null, null), (bundles.GetResourceFromBundle("pictures", "cat"),
            bundles.GetResourceFromBundle("pictures", "dog"), bundles.GetResourceFromBundle("sounds", "cat")));

        // Kept on the disk, it needs no server.
        Assert.True(bundles.UnloadRepository("pictures"));
        bundles.CreateNewBundleRepositoryWithConfig(config)!.InitializeRepositoryTask().Run();
        World.Play(0.5);
        Assert.True(bundles.IsRepositoryInitializated("pictures"));
    }
}
