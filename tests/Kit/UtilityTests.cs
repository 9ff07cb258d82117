using System.Numerics;
using Pax.Engine;
using Torvane;
using Torvane.Core.Game.Utils;
using Torvane.Modules.CollectionUtils;
using Torvane.Oro.Game.Utils;

namespace Pax.Tests.Kit;

public sealed class UtilityTests : SceneTest
{
    [Fact]
    public void The_colour_distance_of_two_greys_is_larger_than_that_of_two_similar_blues()
    {
        Assert.Equal(0, Tools.ColorDistance(Color.Black, Color.Black));
        var greys = Tools.ColorDistance(Color.Hex("404040"), Color.Hex("808080"));
        Assert.True(greys > Tools.ColorDistance(Color.Hex("0000C0"), Color.Hex("0000FF")));
    }

    [Fact]
    public void Helper_methods_write_colours_and_ids_and_accept_negative_numbers_and_empty_dictionaries()
    {
        Assert.Equal("FF8000", Tools.ColorToHex(Color.Hex("FF8000")));
        Assert.Equal(4, OroMathUtils.Mod(-1, 5));
        Assert.Null(new Dictionary<int, string>().GetRandomValue(World.Random));
        Assert.Matches("^ID1767254400-[0-9]{6,10}$", RandomIdGenerator.GenerateNewId(World));
    }

    [Fact]
    public void Geometry_methods_find_centres_and_intersections_and_nearest_points()
    {
        Vector2[] square = [new(0, 0), new(1, 0), new(1, 1), new(0, 1)];
        Assert.Equal(new Vector2(0.5f, 0.5f), MathExtra.GetCentroid(square));
        Assert.True(MathExtra.PolyContainsPoint(square, new(0.5f, 0.5f)));
        Assert.False(MathExtra.PolyContainsPoint(square, new(1.5f, 0.5f)));
        Vector2[] smallSquareFarAway = [.. square.Select(corner => new Vector2(3000, 2000) + corner / 10)];
        Assert.True(MathExtra.PolyContainsPoint(smallSquareFarAway, MathExtra.GetCentroid(smallSquareFarAway)));

        Assert.Equal(new Vector3(2, 1, 0), MathExtra.GetPointInPlane(new Ray(new(0, 5, 0), new(1, -2, 0)), new Plane(Vector3.UnitY, 1)));
        Assert.Equal(new Vector3(1, 3, 0), MathExtra.Parabola(Vector3.Zero, new(2, 0, 0), 3, 0.5f));
        Assert.Equal(new Vector3(1, 0, 0), MathExtra.PuntoCercanoEnLinea(Vector3.Zero, new(2, 0, 0), new(1, 7, 0)));
        Assert.True(MathExtra.LineToLineIntersection(Vector3.Zero, Vector3.UnitX, new(3, -2, 0), Vector3.UnitY, out var meeting));
        Assert.Equal(new Vector3(3, 0, 0), meeting);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(5)]
    [InlineData(-7)]
    public void A_throw_with_the_calculated_angle_lands_at_its_end(float height)
    {
        const float speed = 20;
        const float distance = 10;
        var end = new Vector3(6, height, 8);
        var angle = float.DegreesToRadians(-MathExtra.BallisticPath(Vector3.Zero, end, speed, World.Log));
        var seconds = distance / (speed * MathF.Cos(angle));
        Assert.Equal(height, speed * MathF.Sin(angle) * seconds - 9.81f / 2 * seconds * seconds, 0.01f);
    }

    [Fact]
    public void Number_methods_return_angles_and_sorting_orders_and_Elo_points()
    {
        Assert.Equal((370, -10), (MathExtra.AnguloMasCercano(350, 10), MathExtra.AnguloMasCercano(10, 350)));
        Assert.Equal((9877, 10050), (MathExtra.getSortingOrder(1.234f), MathExtra.getSortingOrder(-0.5f)));
        Assert.Equal([10, 10], MathExtra.EloCalculator(1000, 1000));
        Assert.Equal([5, 15], MathExtra.EloCalculator(1200, 1000));
        Assert.Equal([1, 1, 0, 2], MathExtra.NumbersFromCenterToEdge(0, 3));
    }
}
