using Pax.Engine;

namespace Torvane.UI;

public static class InputConstants
{
    public const string NO_FILTER = "";

    /// <summary>A name that nothing carries: while it is set, nothing can be clicked.</summary>
    public const string LOCK_ALL_FILTER = "NOFITRJ_DYLAIM_649";
    public const string BACK_BUTTON_NAME = "BackButton";
}

/// <summary>
/// One name decides what the player may click, on the interface and in the world: none (everything), a name that nothing
/// carries (nothing), or the only object that may be pressed now. Whoever sets it clears it.
/// </summary>
public sealed class FilteredInputModule : IClickFilter, IDisposable
{
    private readonly World _world;

    public string? clickableObject;

    /// <summary>May be clicked too, without counting as the click that was awaited.</summary>
    public string[]? clickableWithoutCallbackObjects;
    public Action? onTouchHandled;
    public Action? onTouchUnhandled;

    public FilteredInputModule(World world)
    {
        _world = world;
        _world.Pointer.Filter = this;
    }

    /// <summary>What it held back can be clicked again.</summary>
    public void Dispose()
    {
        if (_world.Pointer.Filter == this) _world.Pointer.Filter = null;
    }

    public bool isFilterEnabled => !string.IsNullOrEmpty(clickableObject);

    public void Lock() => clickableObject = InputConstants.LOCK_ALL_FILTER;
    public void Unlock() => clickableObject = null;

    public bool IsClickable(SceneObject? target, bool pressed, bool released, out bool handled)
    {
        handled = false;
        if (target is null || !(pressed || released)) return false;
        handled = clickableObject is null || clickableObject == target.Name;
        return handled || clickableWithoutCallbackObjects?.Contains(target.Name) == true;
    }

    void IClickFilter.OnTapHandled() => onTouchHandled?.Invoke();
    void IClickFilter.OnTapUnhandled() => onTouchUnhandled?.Invoke();
}
