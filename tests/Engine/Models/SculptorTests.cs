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

    /// <summary>A face that looks inward is not drawn: the thing has a hole. Its last corner says how it is lit.</summary>
    [Theory]
    [MemberData(nameof(Shapes))]
    public void Every_face_of_a_solid_looks_outward(string shape, Action<Sculptor> recipe)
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
                var from = corners[0].Position;
                var facing = Vector3.Normalize(Vector3.Cross(corners[1].Position - from, corners[2].Position - from));
                Assert.True(Vector3.Dot(facing, from - mesh.Center) > -0.001f, $"A face of the {shape} looks inward");
                var lit = MeshVertex.Unpack(corners[2].Facing);
                Assert.True(Vector3.Dot(facing, lit) > 0.98f, $"A face of the {shape} is lit from a wrong side");
            }
        }
    }

    [Fact]
    public void A_thing_that_floats_or_is_told_not_to_throws_no_shadow_on_the_ground_but_a_standing_one_does()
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
