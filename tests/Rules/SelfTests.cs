namespace Pax.Tests.Rules;

public class SelfTests
{
    [Fact]
    public void The_rules_pass_their_own_cases() =>
        Assert.Empty(torvane.buildings.test.DoTests.main().Concat(torvane.rooms.test.DoTests.main()));
}
