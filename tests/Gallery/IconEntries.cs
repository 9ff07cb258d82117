using System.Numerics;
using Pax.Engine;

namespace Pax.Gallery;

/// <summary>Entries that show all icons and all panels with their names.</summary>
[Entries]
public static class IconEntries
{
    public static readonly Dictionary<string, Action<World>> All = new()
    {
        ["icons"] = world => Show(world, "icons/", cell: 64),
        ["panels"] = world => Show(world, "panels/", cell: 120),
    };

    /// <summary>Shows a picture in several sizes, since it has to be recognisable in the smallest.</summary>
    internal static void ShowOne(World world, string name) => world.Scenes.Load("Picture", scene =>
    {
        scene.AddPaper();
        scene.Add<Arrangement>(column =>
        {
            column.Flow = Flow.Column;
            column.Gap = 24;
            column.Padding = new Vector4(24);
        });
        foreach (var size in new[] { 24, 48, 96, 192, 300 })
        {
            var row = scene.AddChild($"Size{size}");
            row.Add<Preferred>(preferred => preferred.Size = new Vector2(-1, size));
            row.Add<Picture>(image =>
            {
                image.Image = name;
                image.KeepsProportions = true;
            });
        }
    });

    /// <summary>Shows all pictures whose names begin with this text, each above the rest of its name.</summary>
    private static void Show(World world, string start, float cell) => world.Scenes.Load("Icons", scene =>
    {
        scene.AddPaper();
        scene.Add(new Arrangement { Flow = Flow.Grid, Cell = new Vector2(cell, cell + 16), Gap = 10, Padding = new Vector4(14) });
        foreach (var name in world.Pictures.Names.Where(name => name.StartsWith(start)).Order()) Add(scene, name, name[start.Length..], cell);
    });

    private static void Add(SceneObject grid, string picture, string name, float cell)
    {
        var card = grid.AddChild(name);
        card.Add<Area>();
        var icon = card.AddChild("Icon");
        icon.Add<Area>(area =>
        {
            area.SizeDelta = new Vector2(cell);
            area.AnchoredPosition = new Vector2(0, 8);
        });
        icon.Add<Picture>(image =>
        {
            image.Image = picture;
            image.KeepsProportions = true;
        });
        var label = card.AddChild("Name");
        label.Add<Area>(area =>
        {
            area.SizeDelta = new Vector2(cell + 8, 14);
            area.AnchoredPosition = new Vector2(0, -cell / 2);
        });
        label.Add<Label>(text =>
        {
            text.Text = name;
            text.Size = 11;
            text.Weight = 600;
        });
    }
}
