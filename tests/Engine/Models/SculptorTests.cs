using System.Numerics;
using Pax.Engine;

namespace Pax.Tests.Engine.Models;

public class SculptorTests
{
    public static TheoryData<string, Action<Sculptor>> Shapes => new()
    {
        { "plain box", s => s.Box(1, 2, 3, 2, 1, 3, Color.White, cut: 0) },
        { "cut box", s => s.Box(1, 2, 3, 2, 1, 3, Color.White, cut: 0.2) },
        { "cone", s => s.Cone(1, 2, 3, 1, 0.5, 2, Color.White) },
        { "pointed cone", s => s.Cone(1, 2, 3, 1, 0.001, 2, Color.White, sides: 4) },
        { "ball", s => s.Ball(1, 2, 3, 1, 2, Color.White) },
        { "roof", s => s.Roof(1, 2, 3, 4, 1, 2, Color.White, ridge: 0.6) },
        { "turned box", TurnedBox },
    };

    private static void TurnedBox(Sculptor s)
    {
        using (s.Place(4, 0, 1, turn: 50, tip: 130, roll: -20, scale: 2)) s.Box(0, 0, 0, 2, 1, 3, Color.White, cut: 0.1);
    }

    /// <summary>A triangle that faces inward isn't drawn, which leaves a hole. Its last corner stores the direction for the light.</summary>
    [Theory]
    [MemberData(nameof(Shapes))]
    public void Every_side_of_a_shape_faces_outward(string shape, Action<Sculptor> recipe)
    {
        foreach (var hasUnderside in (bool[])[true, false])
        {
            var mesh = Sculptor.Make(s =>
            {
                s.HasUnderside = hasUnderside;
                recipe(s);
            });
            foreach (var face in mesh.Indices.Chunk(3))
            {
                MeshVertex[] corners = [.. face.Select(i => mesh.Vertices[i])];
                var start = corners[0].Position;
                var facing = Vector3.Normalize(Vector3.Cross(corners[1].Position - start, corners[2].Position - start));
                Assert.True(Vector3.Dot(facing, start - mesh.Center) > -0.001f, $"A triangle of the {shape} faces inward");
                var stored = MeshVertex.Unpack(corners[2].Facing);
                Assert.True(Vector3.Dot(facing, stored) > 0.98f, $"The stored direction of a triangle of the {shape} is wrong");
            }
        }
    }

    [Fact]
    public void A_shape_casts_a_shadow_that_turns_with_it_unless_shadows_are_off()
    {
        var mesh = Sculptor.Make(s =>
        {
            using (s.Place(5, 0, 2, turn: 90)) s.Box(0, 1, 0, 4, 2, 1, Color.White);
            s.CastsShadow = false;
            s.Box(0, 0, 0, 1, 1, 1, Color.White);
        });

        var shadow = Assert.Single(mesh.Shadows);
        Assert.Equal((new Vector2(5, 2), 1f, 3f), (shadow.Center, shadow.Bottom, shadow.Top));
        Assert.Equal(1, Math.Abs(shadow.Axis.Y), 3);
    }
}
