using Pax.Engine;
using Torvane.Core.Game.Utils;
using Torvane.Modules.CollectionUtils;
using Torvane.Oro.Game.Utils;

namespace Pax.Tests.Kit;

public sealed class UtilityTests : SceneTest
{
    [Fact]
    public void An_eye_tells_light_grey_from_dark_better_than_two_blues()
    {
        Assert.Equal(0, Tools.ColorDistance(Color.Black, Color.Black));
        var greys = Tools.ColorDistance(Color.Hex("404040"), Color.Hex("808080"));
        Assert.True(greys > Tools.ColorDistance(Color.Hex("0000C0"), Color.Hex("0000FF")));
    }

    [Fact]
    public void Small_helpers_answer_at_their_edges()
    {
        Assert.Equal("FF8000", Tools.ColorToHex(Color.Hex("FF8000")));
        Assert.Equal(4, OroMathUtils.Mod(-1, 5));
        Assert.Null(new Dictionary<int, string>().GetRandomValue(World.Random));
        Assert.Matches("^ID1767254400-[0-9]{6,10}$", RandomIdGenerator.GenerateNewId(World));
    }
}
