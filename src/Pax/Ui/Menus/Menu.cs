using Pax.Engine;

namespace Torvane.UI;

public delegate void MenuEvent(Menu menu);

/// <summary>
/// A screen that the <see cref="UISystem"/> can put over others. It listens to its buttons only while it has the focus, and
/// nothing in it can be pressed while it comes or goes.
/// </summary>
public abstract class Menu : Component, IDisposable
{
    public MenuEvent? onShow;
    public MenuEvent? onHide;

    /// <summary>It wants to be closed; the UI system listens while the menu is on the stack.</summary>
    public MenuEvent? onCloseButtonClicked;
    public ButtonBase? closeButton;

    protected Canvas _canvas = null!;
    protected Group _canvasGroup = null!;

    /// <summary>The folder that it is, if it is one.</summary>
    public Popup? Popup { get; set; }

    private bool _isComposed;
    private Sequence? _move;

    public bool IsInitialized { get; private set; }
    public bool IsSubscribedToEvents { get; private set; }
    public bool IsVisible { get; private set; }
    public bool IsTransitioning { get; private set; }
    public bool HasFocus { get; private set; }

    /// <summary>Since its last show ended.</summary>
    public float VisibleElapsedTime { get; private set; }
    public int SortingOrder => _canvas.Order;

    /// <summary>A new one, hidden, under its own name.</summary>
    public static T Make<T>(SceneObject container) where T : Menu, new()
    {
        var thing = container.AddChild(typeof(T).Name);
        thing.ActiveSelf = false;
        thing.Add<Area>().Fill();
        return thing.Add<T>();
    }

    public void Initialize()
    {
        if (IsInitialized) return;
        if (!_isComposed) Compose(new Layout(Object));
        _isComposed = true;
        InitializeInternal();
        IsVisible = Object.IsActive;
        _canvasGroup.Alpha = IsVisible ? 1 : 0;
        IsInitialized = true;
    }

    public virtual void Dispose()
    {
        UnSubscribeToEvents();
        DisposeInternal();
        World.Tweens.Kill(Object);
        IsInitialized = false;
        Object.ActiveSelf = false;
    }

    public void SubscribeToEvents()
    {
        UnSubscribeToEvents();
        if (closeButton is not null) closeButton.onClick += OnCloseButtonClicked;
        SubscribeToEventsInternal();
        IsSubscribedToEvents = true;
    }

    public void UnSubscribeToEvents()
    {
        if (!IsSubscribedToEvents) return;
        UnSubscribeToEventsInternal();
        if (closeButton is not null) closeButton.onClick -= OnCloseButtonClicked;
        IsSubscribedToEvents = false;
    }

    public void GainFocus()
    {
        HasFocus = true;
        HoldOrLetClicks();
        SubscribeToEvents();
        GainFocusInternal();
    }

    public void LoseFocus()
    {
        HasFocus = false;
        HoldOrLetClicks();
        UnSubscribeToEvents();
        LoseFocusInternal();
    }

    public void Tick(float deltaTime)
    {
        if (!IsVisible) return;
        VisibleElapsedTime += deltaTime;
        TickInternal(deltaTime);
    }

    public Sequence Show()
    {
        if (IsTransitioning || IsVisible) return Refuse("Show", IsVisible);
        return Move(isVisible: true, ShowInternal, [PreShow, () => _canvasGroup.Alpha = 1],
            [() => VisibleElapsedTime = 0, PostShow, () => onShow?.Invoke(this)]);
    }

    public Sequence Hide()
    {
        if (IsTransitioning || !IsVisible) return Refuse("Hide", !IsVisible);
        return Move(isVisible: false, HideInternal, [PreHide],
            [PostHide, () => onHide?.Invoke(this)]);
    }

    private Sequence Refuse(string operation, bool isDone) => World.Tweens.Sequence(Object).Append(() =>
        Debug.LogWarning(
            $"#UI# Element {Name} is {(isDone ? "there already" : "transitioning")}. {operation} operation ignored."));

    /// <summary>However it ends, the menu is there or gone, and free to move again.</summary>
    private Sequence Move(bool isVisible, Func<Motion> makeMotion, Action[] before, Action[] after)
    {
        IsTransitioning = true;
        Motion? motion = null;
        try { motion = makeMotion(); }
        catch (Exception exception) { World.Log.Error(exception, $"{Name} moves"); }
        return _move = World.Tweens.Sequence(Object)
            .Around(this, motion, [HoldOrLetClicks, .. before], [Rest, () => EndTransition(isVisible), .. after]);

        void Rest()
        {
            Object.ActiveSelf = isVisible;
            _canvasGroup.Alpha = isVisible ? 1 : 0;
            Popup?.Rest();
        }
    }

    private void EndTransition(bool isVisible)
    {
        IsVisible = isVisible;
        IsTransitioning = false;
        HoldOrLetClicks();
    }

    /// <summary>
    /// Only the menu with the focus can be pressed, and while it stands still. Clicks never pass through one that is seen.
    /// </summary>
    private void HoldOrLetClicks()
    {
        _canvasGroup.IsInteractable = HasFocus && !IsTransitioning;
        _canvasGroup.CatchesPointer = IsVisible || IsTransitioning;
    }

    public void ShowInstantly()
    {
        PreShow();
        EndTransition(isVisible: true);
        ShowInstantlyInternal();
        PostShow();
    }

    /// <summary>Also while it is still coming: else it would be there in the end.</summary>
    public void HideInstantly()
    {
        _move?.Kill();
        PreHide();
        EndTransition(isVisible: false);
        HideInstantlyInternal();
        PostHide();
    }

    /// <summary>What lies inside with an order of its own keeps its distance to the menu.</summary>
    public void ChangeSortOrder(string layerName, int order)
    {
        var change = order - _canvas.Order;
        _canvas.HasOwnOrder = true;
        Object.Layer = layerName;
        foreach (var canvas in Object.GetAllBelow<Canvas>(inactive: true)) canvas.Order += change;
    }

    /// <summary>The back key acts like the close button.</summary>
    public virtual void OnAndroidBackButtonClicked()
    {
        if (closeButton is null) OnCloseButtonClicked();
        else closeButton.onClick?.Invoke();
    }

    public virtual void OnCloseButtonClicked() => onCloseButtonClicked?.Invoke(this);

    public override string ToString() => Name;

    /// <summary>Puts the menu's parts together, once, before it is initialised for the first time.</summary>
    protected virtual void Compose(Layout ui) { }

    protected virtual void InitializeInternal() { }
    protected virtual void DisposeInternal() { }
    protected virtual void SubscribeToEventsInternal() { }
    protected virtual void UnSubscribeToEventsInternal() { }

    /// <summary>How it comes. It is asked for when the show is; what it returns plays later.</summary>
    protected virtual Sequence ShowInternal() => Popup is null
        ? FadeIn(Theme.FadeSeconds)
        : FadeIn(Theme.PopupSeconds).Join(Popup.SlideIn());

    /// <summary>Makes the menu appear slowly. One that comes in a way of its own needn't call it.</summary>
    protected Sequence FadeIn(float seconds) => World.Tweens.Sequence(Object)
        .Append(() => _canvasGroup.Alpha = 0).Append(_canvasGroup.FadeIn(seconds));

    protected virtual Sequence HideInternal() => Popup is null
        ? _canvasGroup.FadeOut(Theme.FadeSeconds)
        : _canvasGroup.FadeOut(Theme.PopupCloseSeconds).Insert(0, Popup.SlideOut());

    protected virtual void ShowInstantlyInternal()
    {
        Object.ActiveSelf = true;
        _canvasGroup.Alpha = 1;
    }

    protected virtual void HideInstantlyInternal()
    {
        Object.ActiveSelf = false;
        _canvasGroup.Alpha = 0;
    }

    protected virtual void PreShow() { }
    protected virtual void PostShow() { }
    protected virtual void PreHide() { }
    protected virtual void PostHide() { }
    protected virtual void TickInternal(float deltaTime) { }
    protected virtual void GainFocusInternal() { }
    protected virtual void LoseFocusInternal() { }

    protected override void OnCreated()
    {
        _canvas = Object.Need<Canvas>();
        _canvasGroup = Object.Need<Group>();
    }
}
