using Pax.Engine;
using Torvane.Online;

namespace Torvane.Core;

/// <summary>After the login.</summary>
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
