using System.Numerics;
using Pax.Engine;
using Torvane;
using Torvane.Core.Game.Utils;
using Torvane.Core.Game.Utils.ExtensionMethods;
using Torvane.Lang;
using Torvane.Modules.CollectionUtils;
using Torvane.Oro.Utils;
using Torvane.Pax.Utils;

namespace Pax.Tests.Core;

public class UtilityTests
{
    private readonly World _world = new();
    private readonly List<string> _errors = [];

    public UtilityTests() => _world.Log.Line += (_, text) => _errors.Add(text);

    [Fact]
    public void Weights_decide_how_often_an_index_is_drawn()
    {
        var drawn = new int[3];
        for (var i = 0; i < 4000; i++) drawn[RandomUtils.GetRandomIndexUsingWeightArray([1, 0, 3], _world.Random)]++;
        Assert.InRange(drawn[0], 850, 1150);
        Assert.Equal(0, drawn[1]);
        Assert.Equal(1, RandomUtils.GetRandomIndexUsingWeightArray([0, 0], _world.Random));
    }

    [Fact]
    public void A_shuffle_keeps_all_and_reaches_every_order()
    {
        var seen = new HashSet<string>();
        for (var i = 0; i < 200; i++)
        {
            int[] list = [1, 2, 3];
            list.Shuffle(_world.Random);
            seen.Add(string.Concat(list));
        }
        Assert.Equal(["123", "132", "213", "231", "312", "321"], seen.Order());
        Assert.Equal(0, Array.Empty<int>().GetRandom(_world.Random));
    }

    private enum Period { NONE, DAILY }

    [Fact]
    public void Names_change_their_form()
    {
        Assert.Equal(Period.DAILY, "daily".ToEnum(Period.NONE));
        Assert.Equal(Period.NONE, "1".ToEnum(Period.NONE));
        Assert.Equal("petTypeA", "PET_TYPE_A".ToCamelCase());
        Assert.Equal("SkipBuild", "SKIP_BUILD".ToPascalCase());
        Assert.Equal("Big_Red_dog", "BigRed dog".ToDashSeparated());
    }

    [Fact]
    public void The_first_library_that_knows_a_colour_decides()
    {
        var colors = new ColorManager([new() { ["a"] = Color.Black }, new() { ["a"] = Color.White, ["b"] = Color.Hex("FF8000") }], _world);
        Assert.Equal(Color.Black, colors.GetAssociatedColor("a"));
        Assert.Equal(Color.Hex("FF8000"), colors.GetAssociatedColor("b"));
        Assert.False(colors.HasColor("c"));
        Assert.Empty(_errors);
        Assert.Equal(Color.White, colors.GetAssociatedColor("c"));
        Assert.Equal(["could not find color with key c"], _errors);
    }

    [Fact]
    public void Geometry_answers_where_things_are()
    {
        Vector2[] square = [new(0, 0), new(1, 0), new(1, 1), new(0, 1)];
        Assert.Equal(new Vector2(0.5f, 0.5f), MathExtra.GetCentroid(square));
        Assert.True(MathExtra.PolyContainsPoint(square, new(0.5f, 0.5f)));
        Assert.False(MathExtra.PolyContainsPoint(square, new(1.5f, 0.5f)));

        Assert.Equal(new Vector3(2, 1, 0), MathExtra.GetPointInPlane(new Ray(new(0, 5, 0), new(1, -2, 0)), new Plane(Vector3.UnitY, 1)));
        Assert.Equal(new Vector3(1, 3, 0), MathExtra.Parabola(Vector3.Zero, new(2, 0, 0), 3, 0.5f));
        Assert.Equal(new Vector3(1, 0, 0), MathExtra.PuntoCercanoEnLinea(Vector3.Zero, new(2, 0, 0), new(1, 7, 0)));
        Assert.True(MathExtra.LineToLineIntersection(Vector3.Zero, Vector3.UnitX, new(3, -2, 0), Vector3.UnitY, out var meeting));
        Assert.Equal(new Vector3(3, 0, 0), meeting);
    }

    [Fact]
    public void Numbers_come_out_as_the_game_counts()
    {
        Assert.Equal((370, -10), (MathExtra.AnguloMasCercano(350, 10), MathExtra.AnguloMasCercano(10, 350)));
        Assert.Equal((9877, 10050), (MathExtra.getSortingOrder(1.234f), MathExtra.getSortingOrder(-0.5f)));
        Assert.Equal([10, 10], MathExtra.EloCalculator(1000, 1000));
        Assert.Equal([5, 15], MathExtra.EloCalculator(1200, 1000));
        Assert.Equal([1, 1, 0, 2], MathExtra.NumbersFromCenterToEdge(0, 3));
    }
}
