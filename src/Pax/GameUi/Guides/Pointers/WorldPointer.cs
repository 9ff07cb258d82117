using System.Numerics;
using Pax.Engine;
using Torvane.Cameras;
using Torvane.UI;

namespace Torvane.Pax.GameUi;

/// <summary>A hand in the city. It floats between its target and the camera, as large at any zoom.</summary>
public sealed class WorldPointer : Component, ILateFrame
{
    private const float Nearer = 15, Seconds = 1, FadeSeconds = 0.25f;

    /// <summary>
    /// How far the hand is from the camera at the closest zoom and at the farthest: it grows with that, to look as large at any.
    /// </summary>
    private const float _scaleOnMinZoom = 24 - Nearer, _scaleOnMaxZoom = 70 - Nearer;
    private const float Size = 0.021f;

    private Group _group = null!;
    private SceneObject? _followingObject;
    private Vector3 _target, _offset;
    private Sequence? _sequence;

    [Inject] private readonly ICameraService _cameraService = null!;

    public bool IsVisible { get; private set; }

    public static WorldPointer Make(SceneObject scene)
    {
        var thing = scene.AddChild("WorldPointer");
        var canvas = thing.AddChild("Canvas");
        canvas.Add<Area>(area => area.SizeDelta = new Vector2(84));
        canvas.Add<Canvas>(made => made.IsInWorld = true);
        var hand = new Layout(canvas).Icon("hand", 84);
        hand.CatchesPointer = false;
        hand.Object.Area!.Pivot = Tapping.Fingertip;
        hand.Object.Add<Tapping>();
        return thing.Add<WorldPointer>(pointer =>
        {
            pointer._group = canvas.Add<Group>();
            pointer._group.Alpha = 0;
            thing.ActiveSelf = false;
        });
    }

    /// <summary>At a place, or wherever something goes.</summary>
    public void ShowWorldPointer(Vector3 point, Action? onFinished) => Show(null, point, Vector3.Zero, onFinished);

    public void ShowWorldPointer(SceneObject target, Vector3 offset, Action? onFinished) =>
        Show(target, target.Position, offset, onFinished);

    public void HideWorldPointer(Action? onFinished)
    {
        if (!IsVisible)
        {
            _sequence?.Kill();
            onFinished?.Invoke();
            return;
        }
        IsVisible = false;
        Begin(0, () =>
        {
            if (!IsVisible && Object.Exists()) Object.ActiveSelf = false;
            onFinished?.Invoke();
        });
    }

    public void OnLateFrame(float seconds) => Place();

    private void Show(SceneObject? target, Vector3 point, Vector3 offset, Action? onFinished)
    {
        _followingObject = target;
        _target = point;
        _offset = offset;
        IsVisible = Object.ActiveSelf = true;
        Place();
        Begin(1, onFinished);
    }

    /// <summary>The one before ends here; whoever waits for it hears so.</summary>
    private void Begin(float alpha, Action? onFinished)
    {
        _sequence?.Kill();
        _sequence = World.Tweens.Sequence(this).Append(_group.FadeTo(alpha, FadeSeconds)).Interval(Seconds - FadeSeconds);
        _sequence.OnEnd(_ => onFinished?.Invoke());
    }

    private void Place()
    {
        if (_followingObject.Exists()) _target = _followingObject.Position;
        if (_cameraService.Camera is not { } camera) return;
        var zoom = Math.Clamp(_cameraService.WorldCameraZoom?.ZoomFactor ?? 0, 0, 1);
        Object.LocalScale = new Vector3(Size * float.Lerp(_scaleOnMinZoom, _scaleOnMaxZoom, zoom));
        Object.Position = _target - (_offset + camera.Object.Forward * Nearer);
    }
}
