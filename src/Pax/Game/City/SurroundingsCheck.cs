using System.Numerics;
using Pax.Engine;

namespace Torvane.Pax.Game.City;

/// <summary>Checks that no tree, house or other thing of the <see cref="Surroundings"/> stands in a room or before its door.</summary>
public sealed class SurroundingsCheck : IContentCheck
{
    public void Run(ContentReport report)
    {
        var scene = report.World.Scenes.Load("Surroundings", _ => { });
        new Surroundings(scene).Build();
        foreach (var thing in scene.Children)
            if (FindWrongPlace(thing) is { } place)
                report.Fault($"{nameof(Surroundings)}.cs",
                    $"The {thing.Name} at ({thing.Position.X}, {thing.Position.Z}) stands {place}: move one of them");
        scene.Destroy();
    }

    /// <summary>Where a thing is in the way, as "in SHOP" or "before the North door of SHOP". Null if it is in nobody's way.</summary>
    public static string? FindWrongPlace(SceneObject thing)
    {
        if (FindGroundUnder(thing) is not { } ground) return null;
        foreach (var room in LindenStreet.Plots.Where(plot => plot.Parent == ""))
        {
            if (ground.Overlaps(room.Ground)) return $"in {room.Id}";
            foreach (var door in room.Doors)
                if (ground.Overlaps(room.GroundBefore(door))) return $"before the {door.Side} door of {room.Id}";
        }
        return null;
    }

    /// <summary>
    /// The rectangle that a thing covers near the ground, without the crown of a tree. Null for the ground itself, such as lawn, and for things
    /// that hang in the air.
    /// </summary>
    private static Rect? FindGroundUnder(SceneObject thing)
    {
        const float thickestGround = 0.02f, lowestCrown = 0.4f;
        var mesh = thing.Get<Model>()?.Mesh;
        if (mesh is null || mesh.Max.Y <= thickestGround) return null;
        Vector2[] corners =
        [
            .. mesh.Vertices.Select(vertex => thing.ToWorld(vertex.Position))
                .Where(corner => corner.Y < lowestCrown).Select(corner => new Vector2(corner.X, corner.Z)),
        ];
        return corners.Length == 0 ? null : Rect.Around(corners);
    }
}
