/*
 * Checks how the warehouse prices resources in premium currency and limits the amounts it holds.
 * The tests work on a ResourcesWarehouse through its public calls, with definitions passed to Init
 * as JSON where prices matter. xUnit builds a new instance of the class for each case, so no
 * amounts carry over.
 */
using torvane.resources;

namespace Pax.Tests.Rules;

public class WarehouseTests
{
    private readonly ResourcesWarehouse _warehouse = new();

    /// <summary>
    /// Interpolation rounds up: 55 lies halfway between 10 and 100, giving 1 + 0.5 * 4 = 3, while
    /// 550 gives 12.5 and so 13. Above the last range the last slope goes on, so 1900 gives 20 + 15
    /// = 35.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 0)]
    [InlineData(5, 0, 1)]
    [InlineData(9, 0, 1)]
    [InlineData(10, 1, 1)]
    [InlineData(11, 1, 2)]
    [InlineData(55, 1, 3)]
    [InlineData(99, 1, 5)]
    [InlineData(100, 5, 5)]
    [InlineData(550, 5, 13)]
    [InlineData(1000, 20, 20)]
    [InlineData(1900, 20, 35)]
    public void The_premium_price_of_an_amount_of_a_resource_rises_in_steps_or_is_interpolated(int amount, int inSteps, int interpolated)
    {
        const string prices = "\"premium_conversion_range\": [10, 100, 1000], \"premium_conversion_value\": [1, 5, 20]";
        _warehouse.Init($$"""[{"id": "wood", {{prices}}}, {"id": "gold", "interpolate_conversion": true, {{prices}}}]""");

        Assert.Equal(inSteps, _warehouse.CalculateConversionToPremium("wood", amount));
        Assert.Equal(interpolated, _warehouse.CalculateConversionToPremium("gold", amount));
    }

    [Fact]
    public void A_resource_without_definition_or_price_costs_the_largest_int()
    {
        _warehouse.Init("""[{"id": "stone"}, {"id": "gems", "premium": true}]""");
        Assert.Equal((int.MaxValue, 0, 5), (_warehouse.CalculateConversionToPremium("stone", 1),
            _warehouse.CalculateConversionToPremium("stone", 0), _warehouse.CalculateConversionToPremium("gems", 5)));
        Assert.Equal(int.MaxValue, _warehouse.CalculateConversionToPremium("wood", 1));
        Assert.Equal(0, _warehouse.CalculateConversionToPremium("wood", 0));
        // The id none is free even without a definition, unlike wood above.
        Assert.Equal(0, _warehouse.CalculateConversionToPremium("none", 1));
    }

    [Fact]
    public void Amounts_in_the_warehouse_stay_between_zero_and_the_largest_int()
    {
        Assert.True(_warehouse.Spend("gold", 0));
        Assert.False(_warehouse.Spend("gold", 1));
        Assert.False(_warehouse.Spend("gold", -1));
        Assert.False(_warehouse.Store("gold", -1));
        Assert.Equal(0, _warehouse.Get("gold"));

        _warehouse.Set("gold", int.MaxValue - 1);
        // The sum would pass the largest int, so it stops there instead of wrapping, and Store
        // still succeeds.
        Assert.True(_warehouse.Store("gold", 2));
        Assert.Equal(int.MaxValue, _warehouse.Get("gold"));
    }
}
