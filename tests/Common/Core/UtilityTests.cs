using Pax.Engine;
using Torvane.Core.Game.Utils;
using Torvane.Core.Game.Utils.ExtensionMethods;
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
    public void Weights_decide_how_often_an_index_is_chosen()
    {
        var drawn = new int[3];
        for (var i = 0; i < 4000; i++) drawn[RandomUtils.GetRandomIndexUsingWeightArray([1, 0, 3], _world.Random)]++;
        Assert.InRange(drawn[0], 850, 1150);
        Assert.Equal(0, drawn[1]);
        Assert.Equal(1, RandomUtils.GetRandomIndexUsingWeightArray([0, 0], _world.Random));
    }

    [Fact]
    public void A_shuffled_list_keeps_its_elements_and_can_have_any_order()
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
    public void Identifiers_are_converted_to_enum_members_and_to_other_spellings()
    {
        Assert.Equal(Period.DAILY, "daily".ToEnum(Period.NONE));
        Assert.Equal(Period.NONE, "1".ToEnum(Period.NONE));
        Assert.Equal("petTypeA", "PET_TYPE_A".ToCamelCase());
        Assert.Equal("SkipBuild", "SKIP_BUILD".ToPascalCase());
        Assert.Equal("Big_Red_dog", "BigRed dog".ToDashSeparated());
    }

    [Fact]
    public void A_colour_comes_from_the_first_library_that_contains_it()
    {
        var colors = new ColorManager([new() { ["a"] = Color.Black }, new() { ["a"] = Color.White, ["b"] = Color.Hex("FF8000") }], _world);
        Assert.Equal(Color.Black, colors.GetAssociatedColor("a"));
        Assert.Equal(Color.Hex("FF8000"), colors.GetAssociatedColor("b"));
        Assert.False(colors.HasColor("c"));
        Assert.Empty(_errors);
        Assert.Equal(Color.White, colors.GetAssociatedColor("c"));
        Assert.Equal(["could not find color with key c"], _errors);
    }
}
