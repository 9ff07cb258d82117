/*
 * Checks the text, number and time helpers and the rotating component by comparing their results
 * with literal values. Language and random numbers both come from World, so a test that depends on
 * them goes through it.
 */
using System.Numerics;
using Pax.Engine;
using Torvane.Core;
using Torvane.Core.Game.Utils.ExtensionMethods;
using static Torvane.Core.Game.Utils.ExtensionMethods.TIME_UNIT;

namespace Pax.Tests.Kit;

public sealed class KitTextTests : SceneTest
{
    [Fact]
    public void Helper_methods_convert_lists_and_time_spans_and_shuffle_a_list_anew_each_time()
    {
        Assert.Equal("A/B", new[] { "A", "B" }.ToReadableString("/"));

        var span = TimeSpan.FromMinutes(90);
        // The total is the whole span in hours, 1.5, while the lapsed minutes are only the part
        // left over after full hours, 30 and not 90.
        Assert.Equal(("1:30:00", 1.5, 30), (span.ToCronometer(SECOND, HOUR), span.GetTotalTimeLapsed(HOUR), span.GetTimeLapsed(MINUTE)));

        // Shuffling must stay lazy: each ToList enumerates again and draws a new order, whereas a
        // stored list would make both equal.
        var shuffled = Enumerable.Range(0, 9).Shuffle(World.Random);
        Assert.Equal(Enumerable.Range(0, 9), shuffled.Order());
        Assert.NotEqual(shuffled.ToList(), shuffled.ToList());
    }

    [Fact]
    public void Lists_of_numbers_are_read_in_the_same_way_in_every_language()
    {
        World.Texts.Switch("ES");
        // Shows that the decimal comma is active, without which parsing "1.5" below would prove
        // little.
        Assert.Equal("1,5", $"{1.5f}");
        Assert.Equal([1, -20], new[] { "1", "-20" }.ToIntegersArray());
        Assert.Equal([1.5f], new[] { "1.5" }.ToFloatArray());
    }

    [Fact]
    public void Percentages_and_wages_are_formatted_for_the_player() => Assert.Equal(
        ("12.5%", "+20%", "-2", "-12.5/h", "+1,200"),
        (0.125f.ToPercentageOptionalDecimals(2, true), 0.2f.ToPercentageOptionalDecimalsWithPrefix("+", 2), (-1.5f).FormatAsInt(),
            12.5f.FormatAsHourlySalary(World.Texts), 1200.ToDotSeparatedWithPrefix("+")));

    [Fact]
    public void An_object_rotates_by_its_speed_in_degrees_per_second()
    {
        var thing = Scene.AddChild("Wheel");
        thing.Add(new Rotate { RotationSpeed = 45, Axis = Vector3.UnitY });
        World.Play(seconds: 2);
        // 45 degrees per second for 2 seconds is a quarter turn about Y, which takes Z to X.
        Assert.Equal(0, Vector3.Distance(Vector3.UnitX, Vector3.Transform(Vector3.UnitZ, thing.Rotation)), 0.01f);
    }
}
