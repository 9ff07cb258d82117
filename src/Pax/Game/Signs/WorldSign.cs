using System.Numerics;
using Pax.Engine;
using Torvane.Pax.Game.City;
using Torvane.UI;

namespace Torvane.Pax.Game;

/// <summary>Something small that floats in the city over somebody or something, and goes where it goes.</summary>
public class WorldSign : Component, ILateFrame, IStandsFor
{
    private const float ChangeSeconds = 0.2f, MetresPerSecond = 15;

    private bool _isVisible, _isWanted, _isChanging;
    private SceneObject _content = null!;
    private Group _group = null!;
    private SignCrowd? _crowd;
    private Vector3 _aside;

    public SceneObject? Anchor { get; private set; }

    /// <summary>The place that it tells of. As long as any of that is seen, all of the sign is, unless it is a lesser one.</summary>
    internal Plot? Room { get; private set; }

    SceneObject? IStandsFor.Thing => Anchor?.GetAbove<CityZone>()?.Object;

    /// <summary>It takes room among the others; what only flies by doesn't.</summary>
    public bool TakesRoom { get; set; } = true;

    /// <summary>Another sign, or a counter, needs its place for now.</summary>
    internal bool GivesWay { get; set; }

    /// <summary>Of two in the same place, the higher one stays.</summary>
    public SignRank Rank { get; set; }

    /// <summary>Where it lies on the screen; what is farther away lies higher.</summary>
    internal Rect Spot { get; set; }

    /// <summary>The part of it that is seen.</summary>
    internal virtual Area Sheet => Object.Area!;
    protected bool IsShown => _isVisible || _isChanging;
    protected bool IsChanging => _isChanging;

    /// <summary>Builds a sign: a canvas in the city whose foot stands on the anchor.</summary>
    public static T Compose<T>(SceneObject sign, float width, float height, Func<Layout, Component> compose)
        where T : WorldSign, new()
    {
        sign.Add<Area>(area =>
        {
            area.SizeDelta = new Vector2(width, height);
            area.Pivot = Points.Foot;
        });
        var canvas = sign.Add<Canvas>(made => made.IsInWorld = true);
        var content = sign.AddChild("Content");
        content.Add<Area>(area => area.Pivot = Points.Foot).Stretch();
        Layout.Put(content.Area!, compose(new Layout(content)));
        canvas.HasMostSize = content.GetBelow<ButtonBase>(inactive: true) is not null; // It would hide the room that one looks at.
        var rank = canvas.HasMostSize ? SignRank.Offer : SignRank.Waiting;
        return sign.Add<T>(made =>
        {
            made._content = content;
            made._group = content.Need<Group>();
            made.Rank = rank;
        });
    }

    public void Follow(SceneObject? anchor)
    {
        (Anchor, Room) = (anchor, anchor?.GetAbove<CityZone>()?.Plot);
        Place();
    }

    /// <summary>It no longer follows anybody.</summary>
    public void StayHere() => Anchor = null;

    public void OnLateFrame(float seconds) => Place(seconds * MetresPerSecond);

    internal void FadeBy(float step)
    {
        var alpha = Math.Clamp(_group.Alpha + (GivesWay ? -step : step), 0, 1);
        if (alpha != _group.Alpha) (_group.Alpha, _group.CatchesPointer) = (alpha, !GivesWay);
    }

    /// <summary>Pops up from its foot. What is asked for while it changes comes right after.</summary>
    public virtual void Show() => Change(isWanted: true);
    public virtual void Hide() => Change(isWanted: false);

    /// <summary>Nothing to see yet, as it comes from its pool.</summary>
    protected override void OnEnabled()
    {
        _content.ActiveSelf = _isVisible = _isWanted = _isChanging = GivesWay = false;
        _group.Alpha = 1;
        _group.CatchesPointer = true;
    }

    protected override void OnDisabled()
    {
        World.Tweens.Kill(_content);
        LeaveCrowd();
        Anchor = null;
    }

    private void Change(bool isWanted)
    {
        _isWanted = isWanted;
        if (_isChanging || _isWanted == _isVisible) return;
        _content.ActiveSelf = _isChanging = true;
        if (_crowd is null) (_crowd = Object.GetAbove<SignCrowd>())?.Join(this);
        Place();
        var (from, to) = _isVisible ? (1, 0) : (0, 1);
        World.Tweens.FromTo(_content, from, size => _content.LocalScale = new Vector3(size), to, ChangeSeconds)
            .Ease(_isVisible ? Ease.BackIn : Ease.BackOut).OnComplete(() =>
            {
                _isVisible = !_isVisible;
                _isChanging = false;
                _content.ActiveSelf = _isVisible;
                if (!_isVisible) LeaveCrowd();
                Change(_isWanted);
            });
    }

    private void LeaveCrowd()
    {
        _crowd?.Leave(this);
        _crowd = null;
    }

    /// <summary>At its anchor, or aside from it. It gets there at once, or so many metres at a time.</summary>
    private void Place(float step = float.MaxValue)
    {
        if (!Anchor.Exists()) return;
        var wanted = Room is null || _crowd is null || !TakesRoom || Rank < SignRank.Offer
            ? Vector3.Zero : _crowd.FindWayIntoSight(this, Room, Anchor.Position);
        var way = wanted - _aside;
        _aside = way.Length() <= step ? wanted : _aside + way.Unit() * step;
        if (Object.Position != Anchor.Position + _aside) Object.Position = Anchor.Position + _aside;
    }
}
