using Pax.Engine;

namespace Pax.Gallery;

/// <summary>
/// Everything in the gallery opens and lives for some seconds without a complaint: no text, picture or template is missing, all
/// buttons can be reached, and no click goes through to a city that is hidden.
/// </summary>
internal sealed class GalleryCheck : IContentCheck
{
    public void Run(ContentReport report)
    {
        var single = SingleEntries.All.SelectMany(kind => kind.Value.Names.Select(name => (Name: $"{kind.Key} {name}", Show: kind.Value[name])));
        var entries = Entries.All.Select(entry => (Name: entry.Key, Show: entry.Value)).Concat(single);
        // Where room is scarce, the words of each language need to fit.
        var inLanguages = entries.SelectMany(entry => entry.Name.StartsWith("fullest ") ? report.World.Texts.Languages : ["EN"],
            (entry, language) => (entry.Name, entry.Show, Language: language));

        // The other half of the machine writes their files.
        inLanguages.AsParallel().WithDegreeOfParallelism(Math.Max(1, Environment.ProcessorCount / 2)).ForAll(entry =>
        {
            // What the build has copied: a game needs the tables that were put together there.
            using var world = new World(new WorldOptions { Language = entry.Language });
            report.Try($"gallery {entry.Name} --language {entry.Language}", () => Look(world, entry.Show), world);
        });
    }

    private static void Look(World world, Action<World> show)
    {
        using (world.Loop.Enter()) show(world);
        world.Play(2);

        // A game takes a while to begin, and then goes through its screens.
        if (!world.PlayUntil(() => world.Scenes.FindObject("SplashScreen") is null)) world.Log.Error("The game doesn't begin");
        if (world.Scenes.Find("Game") is not null) world.Play(15);
        Grounds.Check(world);
        ButtonPlaces.Check(world);
        world.Painter.Paint();
    }
}
