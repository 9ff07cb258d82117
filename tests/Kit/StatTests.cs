/*
 * Checks how a stat adds up its parts, how modifiers are written as text, and that a listener may
 * touch the controller's stats during a tick.
 */
namespace Pax.Tests.Kit;

public sealed class StatTests
{
    [Fact]
    public void The_total_of_a_stat_includes_its_training_and_its_modifiers()
    {
        var stat = new Stat { BaseValue = 10, TrainedValue = 4 };
        var half = new StatPercentageModifier(0.5f, eStatScope.BaseAndTrained);
        stat.Modifiers.AddModifier(half);
        stat.Set(this, 2);
        stat.Set(this, 3);
        // The base and training make 14, half of that is 7, and the flat modifier adds 3: 14 + 7 +
        // 3 = 24. The second Set replaced the 2, and the 3 is not scaled. Without the percentage,
        // 14 + 3 = 17 remains, and removing it twice does no harm.
        Assert.Equal(24, stat.TotalValue);
        Assert.Equal("+50% +3", string.Join(' ', stat.Modifiers.Modifiers));
        stat.Modifiers.RemoveModifier(half);
        stat.Modifiers.RemoveModifier(half);
        Assert.Equal(17, stat.TotalValue);
    }

    [Theory]
    [InlineData(0.15f, "+15%")]
    [InlineData(-0.084f, "-8.4%")]
    public void A_percentage_modifier_is_described_without_rounding_errors(float percentage, string text) =>
        Assert.Equal(text, new StatPercentageModifier(percentage, eStatScope.Base).ToString());

    [Fact]
    public void A_listener_can_create_another_stat_while_it_is_told_of_a_change()
    {
        var stats = new StatsController<eStatScope>();
        // Asking for Total creates that stat while Tick is still at work, which would break a
        // plain loop over the live dictionary.
        var listener = new Listener(() => _ = stats[eStatScope.Total]);
        stats[eStatScope.Base].Modifiers.AddTimedModifier(new StatFlatModifier(2), 1);
        stats[eStatScope.Base].SetListener(listener);
        stats.Tick(2);
        Assert.Equal((0, true), (stats.Total(eStatScope.Base), listener.HasAsked));
    }

    private sealed class Listener(Action ask) : IStatEventsListener
    {
        public bool HasAsked { get; private set; }

        public void OnStatModified(Stat stat)
        {
            ask();
            // This is reached just when the request above didn't throw.
            HasAsked = true;
        }

        public void OnStatModifierAdded(Stat stat, IStatModifier modifier) { }
        public void OnStatModifierRemoved(Stat stat, IStatModifier modifier) { }
    }
}
