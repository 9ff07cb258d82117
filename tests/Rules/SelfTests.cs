namespace Pax.Tests.Rules;

public class SelfTests
{
    [Fact]
    public void All_examples_of_the_rules_pass() =>
        Assert.Empty(torvane.buildings.test.DoTests.main().Concat(torvane.rooms.test.DoTests.main()));
}
