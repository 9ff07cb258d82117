using Pax.Engine;
using Torvane.Core;

namespace Torvane.UI;

/// <summary>A step of the start that sets up the interface. When the game starts anew, so does that.</summary>
public sealed class TaskInitializeUi : InstantTask
{
    private bool _isInitialized;

    [Inject] private readonly UISystem _uiSystem = null!;

    protected override void Do()
    {
        _uiSystem.Initialize();
        _isInitialized = true;
    }

    protected override void DoStop()
    {
        if (_isInitialized) _uiSystem.Dispose();
        _isInitialized = false;
    }
}
