using Newtonsoft.Json;
using Pax.Engine;
using Torvane.Core;
using Torvane.Kit;

namespace Torvane.Online;

/// <summary>
/// Base of the calls about incremental sales: offers whose price rises with each purchase. Each answer contains all of the player's incremental
/// sales, or says that none are left.
/// </summary>
public abstract class IncrementalSalesCall(string command) : CallBase(command)
{
    [Inject] private readonly IKitDynamicModel _records = null!;
    [Inject] private readonly IncrementalSalesWarehouse _incrementalSalesWarehouse = null!;

    [JsonProperty] public bool noIncrementalSales { get; private set; }

    protected override void OnTerminatedOk()
    {
        if (noIncrementalSales)
            foreach (var sale in _records.IncrementalSales.ToList()) _records.RemoveIncrementalSale(sale);
        _incrementalSalesWarehouse.Refresh();
        base.OnTerminatedOk();
    }
}

public class CallRefreshIncrementalSales() : IncrementalSalesCall("IncrementalSales/Refresh");

public class CallPurchaseIncrementalSale() : IncrementalSalesCall("IncrementalSales/Purchase")
{
    public string incrementalSaleId { set => AddParameter("incrementalSaleId", value); }
    [JsonProperty] public Dictionary<string, string> characters_created { get; } = [];
    [JsonProperty] public Dictionary<string, string> items_created { get; } = [];
}
