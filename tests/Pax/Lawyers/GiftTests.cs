using Torvane.Pax.Game;
using Torvane.Pax.Lawyers;

namespace Pax.Tests.Lawyers;

public sealed class GiftTests
{
    [Theory]
    [InlineData("PROFITS_ANY", 0.25f, "x1.25")]
    [InlineData("LESS_TOOLS", 2.9f, "-2")]
    [InlineData("COSTS_REDUCTION", 0.1f, "-10%")]
    [InlineData("INSTANT_CHANCE_RAY", 0.125f, "+12.5%")]
    public void Gifts_read_like_this(string stat, float value, string text) => Assert.Equal(
        text, new AttributeModel(new AttributeStaticModel { statToImprove = stat, baseValue = value, max = 9 }, "", 1).GetValueText());

    [Fact]
    public void Gifts_for_the_same_add_up_and_the_rarest_says_how_rare_she_is()
    {
        var lawyer = new LawyerModel(1, new PaxPeopleStaticModel());
        lawyer.AssignAttributes([Gift(eRarity.COMMON, 0.1f), Gift(eRarity.RARE, 0.2f), Gift(eRarity.TRAINING, 0.3f)]);
        Assert.Equal(0.6f, lawyer.GetAttributeBonus("TIP"), 0.001f);
        Assert.Equal((eRarity.RARE, 1), (lawyer.rarity, lawyer.TrainedAttributesCount));

        Assert.True(lawyer.TryRemoveAttribute(lawyer.Attributes[1]));
        Assert.Equal(0.4f, lawyer.GetAttributeBonus("TIP"), 0.001f);
        Assert.Equal(eRarity.COMMON, lawyer.rarity);

        AttributeModel Gift(eRarity rarity, float value) =>
            new(new AttributeStaticModel { statToImprove = "TIP", rarity = rarity, baseValue = value, max = 1 }, "", 1);
    }
}
