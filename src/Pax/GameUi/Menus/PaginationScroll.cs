using System.Numerics;
using Pax.Engine;
using Torvane.UI;

namespace Torvane.Pax.GameUi;

/// <summary>
/// Pages side by side, of which one is looked at. A dot for each tells which; a short swipe or the wheel turns to the next.
/// </summary>
public sealed class PaginationScroll : Component
{
    /// <summary>How far a finger has to go to turn a page that is still the nearest.</summary>
    private const float MinDeltaToSlide = 150;
    private const float TurnSeconds = 0.3f;

    private Repeated<Picture> _dots = null!;
    private Tween? _turning;

    public ScrollView ScrollRect { get; set; } = null!;

    /// <summary>Put the pages into it, and <see cref="Refresh"/>.</summary>
    public Arrangement Content { get; set; } = null!;
    public Component Dots { get; set; } = null!;

    /// <summary>It only turns to what is nearest, however the finger went.</summary>
    public bool CentersNearElement { get; set; }

    /// <summary>Called with the page's place.</summary>
    public Action<int>? OnSelect { get; set; }
    public int CurrentIndex { get; private set; }

    private int PageCount => Content.Object.Children.Count(static page => page.ActiveSelf);

    /// <summary>Pages have come or gone, or show something else. Where that changes no place, the hand that turns them goes on.</summary>
    public void Refresh(int index)
    {
        if (index == CurrentIndex && PageCount == _dots.Count)
        {
            OnSelect?.Invoke(index);
            return;
        }
        _dots.Show(PageCount);
        Select(index, instant: true);
    }

    public void Select(int index, bool instant = false)
    {
        CurrentIndex = Math.Clamp(index, 0, Math.Max(0, PageCount - 1));
        for (var i = 0; i < _dots.Count; i++) _dots[i].Color = i == CurrentIndex ? Theme.Ink : Theme.Neutral.Fade(0.4f);
        World.Tweens.Kill(ScrollRect);
        ScrollRect.Stop();
        var place = new Vector2(PageCount > 1 ? CurrentIndex / (PageCount - 1f) : 0, 1);
        if (instant) ScrollRect.Position = place;
        else _turning = ScrollRect.ScrollTo(place, TurnSeconds).Ease(Ease.BackOut);
        OnSelect?.Invoke(CurrentIndex);
    }

    protected override void OnCreated()
    {
        _dots = new Repeated<Picture>(Dots, static (ui, _) => ui.Icon("badge-good", 10));
        ScrollRect.Released += OnReleased;
        ScrollRect.TurnPages = OnWheel;
    }

    /// <summary>One page at a time: a touchpad goes on turning.</summary>
    private void OnWheel(float notches)
    {
        if (_turning is not { IsActive: true }) Select(CurrentIndex - MathF.Sign(notches));
    }

    private void OnReleased(Vector2 moved)
    {
        var nearest = (int)MathF.Ceiling(ScrollRect.Position.X * (PageCount - 1) - 0.5f);
        var isSwipe = !CentersNearElement && nearest == CurrentIndex && MathF.Abs(moved.X) > MinDeltaToSlide;
        Select(isSwipe ? nearest - MathF.Sign(moved.X) : nearest);
    }
}
