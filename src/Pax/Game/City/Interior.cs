using System.Numerics;
using Pax.Engine;

namespace Torvane.Pax.Game.City;

/// <summary>Puts things into a zone, measured from its back left corner. Without a turn they face the street and the camera.</summary>
public readonly struct Interior(SceneObject root, Plot plot, int look)
{
    public const string Built = "Built", Before = "Before";

    /// <summary>How high the floor lies.</summary>
    public const float Floor = 0.03f;

    public SceneObject Root { get; } = root;
    public Plot Plot { get; } = plot;

    /// <summary>How far the place has come: 1 as it was taken over, then finer.</summary>
    public int Look { get; } = look;
    public float Width => Plot.Width;

    public SceneObject Put(string name, Mesh mesh, double x, double z, double turn = 180, double y = Floor, double scale = 1)
    {
        var thing = Root.AddChild(name, new Vector3((float)x, (float)y, (float)z), (float)turn);
        thing.LocalScale = new Vector3((float)scale);
        Stand(thing, mesh);
        return thing;
    }

    /// <summary>A piece of furniture that is bought: until then something plainer stands there, or nothing.</summary>
    public void Piece(string id, Mesh built, Mesh? before, double x, double z, double turn = 180, double y = Floor)
    {
        var piece = Root.AddChild(id, new Vector3((float)x, (float)y, (float)z), (float)turn);
        Stand(piece.AddChild(Built), built);
        if (before is not null) Stand(piece.AddChild(Before), before);
    }

    /// <summary>People step over what is flat and go round the rest.</summary>
    internal static void Stand(SceneObject thing, Mesh mesh)
    {
        thing.Add(new Model(mesh));
        if (mesh.Max.Y > 0.25f) thing.Add<Obstacle>();
    }

    /// <summary>
    /// Things on the floor of a look that stand inside another: deep in it, or small and more than half in it. Walls and carpets begin
    /// below the floor, and what hangs or stands on a desk, above.
    /// </summary>
    public static IEnumerable<(string Thing, string Other)> FindStuck(SceneObject look)
    {
        const float allowed = 0.3f;
        var standing = new List<(string Name, Rect Ground)>();
        foreach (var thing in look.Children)
        {
            if (thing.LocalPosition.Y is <= 0 or > 0.1f || (thing.FindChild(Built) ?? thing).Get<Model>()?.Mesh is not { Max.Y: > 0.1f } mesh)
                continue;
            var place = thing.Matrix;
            var ground = new Rect(mesh.Min.X, mesh.Min.Z, mesh.Max.X - mesh.Min.X, mesh.Max.Z - mesh.Min.Z)
                .Through(new Matrix3x2(place.M11, place.M13, place.M31, place.M33, place.M41, place.M43));
            foreach (var (name, other) in standing)
            {
                var depth = Vector2.Min(ground.Max - other.Min, other.Max - ground.Min);
                var isInside = AreaOf(ground.Within(other)) > Math.Min(AreaOf(ground), AreaOf(other)) / 2;
                if (isInside || Math.Min(depth.X, depth.Y) > allowed) yield return (thing.Name, name);
            }
            standing.Add((thing.Name, ground));
        }

        static float AreaOf(Rect ground) => ground.Width * ground.Height;
    }

    /// <param name="variant">What the recipe depends on, besides the plot.</param>
    public void Shell(string name, Action<Sculptor> recipe, object? variant = null) =>
        Root.AddChild(name).Add(new Model(Stock.Get(name, recipe, (Plot.Id, variant))));
}
