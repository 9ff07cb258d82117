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
        SubscribeToEvents();
        GainFocusInternal();
    }

    public void LoseFocus()
    {
        HasFocus = false;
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
        var sequence = World.Tweens.Sequence(Object);
        if (IsTransitioning || IsVisible)
        {
            var state = IsTransitioning ? "transitioning" : "already visible";
            return sequence.Append(() => Debug.LogWarning($"#UI# Element {Name} is {state}. Show operation ignored."));
        }
        IsTransitioning = true;
        sequence.Append(PreShow).Append(HoldClicks).Append(ShowInternal()).Append(() =>
        {
            EndTransition(isVisible: true);
            VisibleElapsedTime = 0;
            PostShow();
            onShow?.Invoke(this);
        });
        sequence.OnEnd(LetGo);
        return sequence;
    }

    public Sequence Hide()
    {
        var sequence = World.Tweens.Sequence(Object);
        if (IsTransitioning || !IsVisible)
        {
            var state = IsTransitioning ? "transitioning" : "already hidden";
            return sequence.Append(() => Debug.LogWarning($"#UI# Element {Name} is {state}. Hide operation ignored."));
        }
        sequence.Append(PreHide).Append(() => IsTransitioning = true).Append(HoldClicks).Append(HideInternal()).Append(() =>
        {
            EndTransition(isVisible: false);
            PostHide();
            onHide?.Invoke(this);
        });
        sequence.OnEnd(LetGo);
        return sequence;
    }

    /// <summary>Clicks neither reach what is inside nor pass through.</summary>
    private void HoldClicks() => (_canvasGroup.IsInteractable, _canvasGroup.CatchesPointer) = (false, true);

    private void EndTransition(bool isVisible)
    {
        IsVisible = isVisible;
        IsTransitioning = false;
        (_canvasGroup.IsInteractable, _canvasGroup.CatchesPointer) = (true, isVisible);
    }

    /// <summary>An animation that was killed leaves the menu as it was before, free to show or hide again.</summary>
    private void LetGo(bool completed)
    {
        if (!completed) EndTransition(IsVisible);
    }

    public void ShowInstantly()
    {
        PreShow();
        EndTransition(isVisible: true);
        ShowInstantlyInternal();
        PostShow();
    }

    public void HideInstantly()
    {
        PreHide();
        EndTransition(isVisible: false);
        HideInstantlyInternal();
        PostHide();
    }

    /// <summary>What lies inside with an order of its own keeps its distance to the menu.</summary>
    public void ChangeSortOrder(string layerName, int order)
    {
        var change = order - _canvas.Order;
        (_canvas.HasOwnOrder, Object.Layer) = (true, layerName);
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
        ? _canvasGroup.FadeIn(Theme.FadeSeconds)
        : _canvasGroup.FadeIn(Theme.PopupSeconds).Join(Popup.SlideIn());

    protected virtual Sequence HideInternal() => Popup is null
        ? _canvasGroup.FadeOut(Theme.FadeSeconds)
        : _canvasGroup.FadeOut(Theme.PopupCloseSeconds).Insert(0, Popup.SlideOut());

    protected virtual void ShowInstantlyInternal() => (Object.ActiveSelf, _canvasGroup.Alpha) = (true, 1);
    protected virtual void HideInstantlyInternal() => (Object.ActiveSelf, _canvasGroup.Alpha) = (false, 0);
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
