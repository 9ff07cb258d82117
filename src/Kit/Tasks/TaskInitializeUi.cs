using Pax.Engine;
using Torvane.Core;

namespace Torvane.UI;

/// <summary>Start-up task that initialises the menus. They are disposed when the game restarts.</summary>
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
