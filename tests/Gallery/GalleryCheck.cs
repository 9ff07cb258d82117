using Pax.Engine;

namespace Pax.Gallery;

/// <summary>Everything in the gallery opens and lives for some seconds without a complaint: no text, picture or template is missing.</summary>
internal sealed class GalleryCheck : IContentCheck
{
    public void Run(ContentReport report)
    {
        var named = SingleEntries.All.SelectMany(kind => kind.Value.Names.Select(name => ($"{kind.Key} {name}", kind.Value[name])));

        // The other half of the machine writes their files.
        Entries.All.Select(entry => (entry.Key, entry.Value)).Concat(named).AsParallel()
            .WithDegreeOfParallelism(Math.Max(1, Environment.ProcessorCount / 2)).ForAll(entry =>
            {
                // What the build has copied: a game needs the tables that were put together there.
                using var world = new World();
                report.Try($"gallery {entry.Item1}", () => Look(world, entry.Item2), world);
            });
    }

    private static void Look(World world, Action<World> show)
    {
        using (world.Loop.Enter()) show(world);
        world.Play(2);

        // A game takes a while to begin, and then goes through its screens.
        if (!world.PlayUntil(() => world.Scenes.FindObject("SplashScreen") is null)) world.Log.Error("The game doesn't begin");
        if (world.Scenes.Find("Game") is not null) world.Play(15);
        world.Painter.Paint();
    }
}
