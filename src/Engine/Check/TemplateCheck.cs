namespace Pax.Engine;

/// <summary>Every template can be built, lives through its first frame and finds its pictures and texts.</summary>
internal sealed class TemplateCheck : IContentCheck
{
    public void Run(ContentReport report)
    {
        var world = report.World;
        world.Scenes.Add("Check", scene => scene.Add<Canvas>());
        foreach (var path in world.Templates.Paths.Order()) report.Try($"template {path}", () => Build(world, path));
    }

    private static void Build(World world, string path)
    {
        var made = world.Templates.Make(path, world.Scenes.Load("Check")!);
        world.Step(1 / 60f);
        world.Painter.Paint();
        made?.Destroy();
        world.Scenes.Close("Check");
    }
}
