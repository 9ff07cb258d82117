using Torvane.Online;

namespace Pax.Tests.Online;

public class ContractTests
{
    [Fact]
    public void The_id_of_a_design_event_consists_of_its_categories_and_name()
    {
        Assert.Equal("A:B:C", new DesignEvent("C", Categories: ["A", "B"]).DesignId);
        Assert.Equal("C", new DesignEvent("C").DesignId);
    }

    [Fact]
    public void Error_codes_have_names_for_analytics_except_proxy_errors()
    {
        Assert.Equal("ResultSessionAnotherDevice", ErrorCodesInverse.GetStringFromCode(101, "Unknown"));
        Assert.Equal("Unknown", ErrorCodesInverse.GetStringFromCode(ErrorCodes.ProxyError, "Unknown"));
    }
}
