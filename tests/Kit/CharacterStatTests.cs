using Pax.Engine;
using R3;
using Torvane.Lang;

namespace Pax.Tests.Kit;

using Torvane.RPG.Stats;
using Torvane.RPG.Stats.Linking;
using static Torvane.RPG.Stats.EStatValueType;

public sealed class CharacterStatTests
{
    private static readonly StatModifierFactory s_modifiers = new();

    private static StatModifier Parse(string text, EStatValueType layer = Modified, bool permanent = false, bool round = false) =>
        s_modifiers.Parse(text, StatType.HP, permanent, round, layer);

    private static (float, float, float) Values(Stat stat) =>
        (stat.GetValue(Character), stat.GetBaseValue(), stat.GetCurrentValue());

    [Fact]
    public void Each_layer_of_a_characters_stat_builds_on_the_layer_below_and_observers_are_told_of_a_change_once()
    {
        var stat = new Stat(StatType.HP, 100);
        var seen = new List<float>();
        using var subscription = stat.SubscribeOnValueChange().Subscribe(seen.Add);
        var ring = Parse("10", Equipped);
        var potion = Parse("5");
        stat.AddModifier(ring);
        stat.AddModifier(potion);
        stat.AddModifier(Parse("1", permanent: true));
        Assert.Equal((100, 110, 116), Values(stat));

        stat.SetValue(Character, 200);
        Assert.Equal((200, 210, 215), Values(stat));
        Assert.Equal([100, 110, 115, 116, 215], seen);

        stat.DeleteModifier(potion);
        stat.DeleteModifier(potion);
        stat.ClearModifiers(Equipped);
        stat.DeleteModifier(ring);
        Assert.Equal((200, 200, 200), Values(stat));
    }

    [Theory]
    [InlineData("10", 80, 90)]
    [InlineData(" +5 ", 80, 85)]
    [InlineData("1e2", 80, 180)]
    [InlineData("*1.5", 80, 200)]
    [InlineData("%25", 80, 100)]
    [InlineData("%-10", 80, 72)]
    [InlineData("%", 80, 80)]
    [InlineData("", 80, 80)]
    [InlineData("*abc", 80, 80)]
    [InlineData("NaN", 80, 80)]
    public void A_stat_modifier_is_parsed_from_text_in_the_same_way_whatever_the_computers_number_format(string text, float value, float expected)
    {
        var before = Thread.CurrentThread.CurrentCulture;
        Thread.CurrentThread.CurrentCulture = (System.Globalization.CultureInfo)before.Clone();
        Thread.CurrentThread.CurrentCulture.NumberFormat = new() { NumberDecimalSeparator = ",", NumberGroupSeparator = "." };
        try
        {
            var stat = new Stat(StatType.HP, value);
            stat.AddModifier(Parse(text));
            Assert.Equal(expected, stat.GetCurrentValue());
        }
        finally { Thread.CurrentThread.CurrentCulture = before; }
    }

    [Theory]
    [InlineData(10, 12)]
    [InlineData(14, 18)]
    [InlineData(9, 11)]
    public void A_rounded_percentage_modifier_rounds_halves_to_even_and_its_removal_restores_the_stat(float value, float expected)
    {
        var stat = new Stat(StatType.HP, value);
        var share = Parse("%25", round: true);
        stat.AddModifier(share);
        Assert.Equal(expected, stat.GetCurrentValue());
        stat.DeleteModifier(share);
        Assert.Equal(value, stat.GetCurrentValue());
    }

    [Theory]
    [InlineData("max", 90, "20", 100)]
    [InlineData("max", 80, "*0.5", 100)]
    [InlineData("max", 90, "%25", 115)]
    [InlineData("floor -10", 5, "-20", -10)]
    [InlineData("floor 10", 15, "-20", 10)]
    [InlineData("both", 30, "-50", 0)]
    [InlineData("both", 50, "*-1.5", 0)]
    [InlineData("both", 50, "*-1", 0)]
    [InlineData("both", 50, "-50", 0)]
    public void A_bounded_stat_stops_at_its_bound_except_for_percentages_and_returns_when_the_modifier_is_removed(
        string locker, float current, string text, float expected)
    {
        var stat = new Stat(StatType.HP, 100);
        stat.SetModifiedValue(current);
        IStat locked = locker switch
        {
            "max" => new MaxStatLockerDecorator(stat),
            "both" => new MaxAndMinStatLockerDecorator(stat),
            _ => new MinStatLockerDecorator(stat, float.Parse(locker["floor ".Length..])),
        };
        var modifier = Parse(text);
        locked.AddModifier(modifier);
        Assert.Equal(expected, locked.GetCurrentValue());
        locked.DeleteModifier(modifier);
        Assert.Equal(current, locked.GetCurrentValue());
    }

    [Fact]
    public void A_modifier_can_be_added_to_a_bounded_stat_and_deleted_again_after_all_modifiers_were_cleared()
    {
        var stat = new Stat(StatType.HP, 100);
        var locked = new MaxAndMinStatLockerDecorator(stat);
        var blow = Parse("-150");
        locked.AddModifier(blow);
        locked.ClearModifiers();
        stat.SetValue(Character, 200);
        locked.AddModifier(blow);
        Assert.Equal(50, locked.GetCurrentValue());
        locked.DeleteModifier(blow);
        Assert.Equal(200, locked.GetCurrentValue());
    }

    [Fact]
    public void A_stat_that_includes_a_share_of_another_stat_follows_the_other_stat_only_when_its_own_value_is_set()
    {
        var strength = new Stat(StatType.MAX_HP, 25);
        var health = new Stat(StatType.HP, 100);
        health.AddLinker(new RatioBasedLinker(strength, 0.5f, Modified));
        Assert.Equal(112, health.GetCurrentValue());
        strength.SetValue(Character, 50);
        Assert.Equal(112, health.GetCurrentValue());
        health.SetValue(Character, 200);
        Assert.Equal(225, health.GetCurrentValue());
        strength.SetValue(Character, 10);
        health.ClearLinkers();
        Assert.Equal(200, health.GetCurrentValue());
    }

    [Fact]
    public void A_stat_can_notify_observers_only_of_decreases_and_a_missing_stat_is_always_0()
    {
        var stat = new Stat(StatType.HP, 100);
        var seen = new List<float>();
        using var subscription = stat.OnValueDecreased().Subscribe(seen.Add);
        foreach (var value in new[] { 90, 95, 80 }) stat.SetModifiedValue(value);
        Assert.Equal([90, 80], seen);

        var missing = new StatsCollection([stat]).GetStat(StatType.MAX_HP);
        missing.AddModifier(Parse("5"));
        Assert.Equal((StatType.NONE, 0), (missing.Type, missing.GetCurrentValue()));
    }

    [Fact]
    public void A_stat_type_is_found_by_its_name_and_an_unknown_name_is_logged_and_gives_NONE()
    {
        using var world = new World();
        var errors = new List<string>();
        world.Log.Line += (_, text) => errors.Add(text);
        Assert.Same(StatType.HP, EnumBaseType.Parse<StatType>(" hp ", world.Log));
        Assert.True(StatType.HP.CompareTo(StatType.NONE) < 0);
        Assert.Empty(errors);
        Assert.Same(StatType.NONE, EnumBaseType.Parse<StatType>("luck", world.Log));
        Assert.Equal(["luck is not defined for type StatType"], errors);
    }
}
