using Pax.Engine;

namespace Pax.Gallery;

/// <summary>Everything in the gallery opens and lives for some seconds without a complaint: no text, picture or template is missing.</summary>
internal sealed class GalleryCheck : IContentCheck
{
    public void Run(ContentReport report)
    {
        foreach (var (name, show) in Entries.All)
        {
            using var world = new World(report.World.Options);
            report.Try($"gallery {name}", () => Look(world, show), world);
        }
    }

    private static void Look(World world, Action<World> show)
    {
        using (world.Loop.Enter()) show(world);
        world.Play(2);
        world.Painter.Paint();
    }
}
