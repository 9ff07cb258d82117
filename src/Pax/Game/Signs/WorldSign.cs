using System.Numerics;
using Pax.Engine;
using Torvane.UI;

namespace Torvane.Pax.Game;

/// <summary>Something small that floats in the city over somebody or something, and goes where it goes.</summary>
public class WorldSign : Component, ILateFrame
{
    private const float ChangeSeconds = 0.2f;

    private bool _isVisible, _isWanted, _isChanging;
    private SceneObject _content = null!;

    public SceneObject? Anchor { get; private set; }
    protected bool IsShown => _isVisible || _isChanging;
    protected bool IsChanging => _isChanging;

    /// <summary>Builds a sign: a canvas in the city whose foot stands on the anchor.</summary>
    public static T Compose<T>(SceneObject sign, float width, float height, Func<Layout, Component> compose)
        where T : WorldSign, new()
    {
        sign.Add<Area>(area => (area.SizeDelta, area.Pivot) = (new Vector2(width, height), Points.Foot));
        sign.Add<Canvas>(canvas => canvas.IsInWorld = true);
        var content = sign.AddChild("Content");
        content.Add<Area>(area => area.Pivot = Points.Foot).Stretch();
        Layout.Put(content.Area!, compose(new Layout(content)));
        return sign.Add<T>(made => made._content = content);
    }

    public void Follow(SceneObject? anchor)
    {
        Anchor = anchor;
        Place();
    }

    public void OnLateFrame(float seconds) => Place();

    /// <summary>Pops up from its foot. What is asked for while it changes comes right after.</summary>
    public virtual void Show() => Change(isWanted: true);
    public virtual void Hide() => Change(isWanted: false);

    /// <summary>Nothing to see yet, as it comes from its pool.</summary>
    protected override void OnEnabled() => _content.ActiveSelf = _isVisible = _isWanted = _isChanging = false;

    protected override void OnDisabled()
    {
        World.Tweens.Kill(_content);
        Anchor = null;
    }

    private void Change(bool isWanted)
    {
        _isWanted = isWanted;
        if (_isChanging || _isWanted == _isVisible) return;
        _content.ActiveSelf = _isChanging = true;
        Place();
        var (from, to) = _isVisible ? (1, 0) : (0, 1);
        World.Tweens.FromTo(_content, from, size => _content.LocalScale = new Vector3(size), to, ChangeSeconds)
            .Ease(_isVisible ? Ease.BackIn : Ease.BackOut).OnComplete(() =>
            {
                (_isVisible, _isChanging) = (!_isVisible, false);
                _content.ActiveSelf = _isVisible;
                Change(_isWanted);
            });
    }

    private void Place()
    {
        if (Anchor.Exists() && Object.Position != Anchor.Position) Object.Position = Anchor.Position;
    }
}
