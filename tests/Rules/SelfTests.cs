namespace Pax.Tests.Rules;

public class SelfTests
{
    [Fact]
    public void The_rules_of_buildings_and_rooms_pass_their_own_unit_tests() =>
        Assert.Empty(torvane.buildings.test.DoTests.main().Concat(torvane.rooms.test.DoTests.main()));
}
