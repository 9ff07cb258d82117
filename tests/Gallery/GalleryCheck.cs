using Pax.Engine;

namespace Pax.Gallery;

/// <summary>Everything in the gallery opens and lives for some seconds without a complaint: no text, picture or template is missing.</summary>
internal sealed class GalleryCheck : IContentCheck
{
    public void Run(ContentReport report)
    {
        foreach (var (name, show) in Entries.All)
        {
            // What the build has copied: a game needs the tables that were put together there.
            using var world = new World();
            report.Try($"gallery {name}", () => Look(world, show), world);
        }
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
