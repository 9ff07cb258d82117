using Pax.Engine;
using torvane.gameeditor;

namespace Torvane.UI;

public static class InputConstants
{
    public const string NO_FILTER = "";

    /// <summary>A name that nothing carries: while it is set, nothing can be clicked.</summary>
    public const string LOCK_ALL_FILTER = "NOFITRJ_DYLAIM_649";

    /// <summary>The back key, or the close button of the menu on top.</summary>
    public const string BACK_BUTTON_NAME = "BackButton";
}

/// <summary>
/// One name decides what the player may click, on the interface and in the world: none (everything), a name that nothing
/// carries (nothing), or the only object that may be pressed now. Whoever sets it clears it.
/// </summary>
public sealed class FilteredInputModule : IClickFilter, IDisposable
{
    private readonly World _world;
    private int _holds;

    public string? clickableObject;

    /// <summary>May be clicked too, without counting as the click that was awaited. "Row_" stands for all that begin so.</summary>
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
    bool IClickFilter.LeadsToOne => isFilterEnabled;

    /// <summary>While menus come and go nothing can be clicked, whatever the name says.</summary>
    public bool IsHeld => _holds > 0;

    /// <summary>Nothing can be clicked until <see cref="Release"/> was called as often as this.</summary>
    public void Hold() => _holds++;
    public void Release() => _holds--;

    public void Lock() => clickableObject = InputConstants.LOCK_ALL_FILTER;
    public void Unlock() => clickableObject = null;

    public bool IsClickable(SceneObject? target, bool pressed, bool released, out bool handled)
    {
        handled = false;
        if (target?.GetAbove<GameEditor>() is not null) return true;
        if (IsHeld || target is null || !(pressed || released)) return false;
        handled = clickableObject is null || clickableObject == target.Name
            || clickableObject == InputConstants.BACK_BUTTON_NAME && target.GetAbove<Menu>()?.closeButton?.Object == target;
        return handled || IsBesides(target.Name);
    }

    private bool IsBesides(string name)
    {
        foreach (var known in clickableWithoutCallbackObjects ?? [])
            if (known.EndsWith('_') ? name.StartsWith(known, StringComparison.Ordinal) : name == known) return true;
        return false;
    }

    void IClickFilter.OnTapHandled() => onTouchHandled?.Invoke();

    /// <summary>A button that was held back shakes its head: its time comes later.</summary>
    void IClickFilter.OnTapUnhandled(SceneObject? refused)
    {
        if (!IsHeld) refused?.Get<ButtonBase>()?.ShakeHead();
        onTouchUnhandled?.Invoke();
    }
}
