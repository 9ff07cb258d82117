using Torvane.Online;

namespace Pax.Tests.Online;

public class ContractTests
{
    [Fact]
    public void A_design_event_is_known_by_its_categories_and_name()
    {
        Assert.Equal("A:B:C", new DesignEvent("C", Categories: ["A", "B"]).DesignId);
        Assert.Equal("C", new DesignEvent("C").DesignId);
    }

    [Fact]
    public void Codes_have_names_except_what_only_the_client_reports()
    {
        Assert.Equal("ResultSessionAnotherDevice", ErrorCodesInverse.GetStringFromCode(101, "Unknown"));
        Assert.Equal("Unknown", ErrorCodesInverse.GetStringFromCode(ErrorCodes.ProxyError, "Unknown"));
    }
}
