using Pax.Engine;
using Torvane.Core;

namespace Torvane.UI;

/// <summary>A step of the start that sets up the interface.</summary>
public sealed class TaskInitializeUi : InstantTask
{
    [Inject] private readonly UISystem _uiSystem = null!;

    protected override void Do() => _uiSystem.Initialize();
}
