using Pax.Tests.Online;
using Torvane.Frameworks.Assertion;
using Torvane.Online;
using static Torvane.Frameworks.Assertion.EErrorMode;

namespace Pax.Tests.Core;

public class AssertionTests
{
    private readonly SentEvents _sent = [];

    [Fact]
    public void A_failed_assertion_of_the_game_sends_the_expected_and_the_received_value_to_analytics()
    {
        var assert = new AssertionSystem(new AssertionSystemSettings(), _sent);

        Expect(true, assert.IsEqual(3, 3, "m", OnFalse), null);
        Expect(false, assert.IsEqual(3, 4, "m", OnFalse), "Expected: 3 Received: 4");
        Expect(true, assert.IsEqual(3, 3, "m", OnTrue), "Expected: Not 3 Received: 3");
        Expect(false, assert.IsNotEqual("a", "a", "m", OnFalse), "Expected: Not a Received: a");
        Expect(false, assert.IsEqual(new object(), null, "m", OnFalse), "Expected: System.Object Received: null");
        Expect(true, assert.IsEqual(1f, 1.0000005f, "m", OnFalse), null);
        Expect(false, assert.IsEqual(1f, 1.00001f, "m", OnFalse), "Expected: 1 Received: 1.00001");
        Expect(true, assert.IsFalse(false, "m", OnFalse), null);
        Expect(false, assert.IsFalse(true, "m", OnFalse), "Expected: false Received: True");

        Assert.False(new AssertionSystem(new() { SendAnalyticOnError = false }, _sent).IsTrue(false, "m", OnFalse));
        Assert.Empty(_sent);
    }

    private void Expect(bool result, bool returned, string? report)
    {
        Assert.Equal(result, returned);
        if (report is not null) Assert.StartsWith($"m\n{report}\nStack:    at ", Assert.IsType<ErrorEvent>(Assert.Single(_sent)).Message);
        else Assert.Empty(_sent);
        _sent.Clear();
    }
}
