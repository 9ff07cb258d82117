using Pax.Engine;
using Torvane.Online;

namespace Torvane.Core;

/// <summary>Start-up task that fills the warehouses and the sales. It has to run after the login.</summary>
public sealed class TaskInitWarehouses : InstantTask
{
    [Inject] private readonly WarehouseFilling _filling = null!;
    [Inject] private readonly ISalesSystem _salesSystem = null!;

    protected override void Do()
    {
        _filling.Fill();
        _salesSystem.RefreshWarehouses();
    }
}
