using System.Numerics;
using Pax.Engine;

namespace Torvane.Pax.Game.City;

/// <summary>A low door with two wings. It opens when a person or pet comes near, and closes when nobody is near any more.</summary>
public sealed class DoorView : Component, ITouched
{
    /// <summary>Angle of the open wings, in radians.</summary>
    private const float OpenAngle = 1.35f;
    private const float Height = 0.44f, SwingSeconds = 0.25f;

    private Collider _sensor = null!;
    private SceneObject[] _wings = [];
    private float _angle;

    /// <summary>Width of the opening in metres.</summary>
    public float Width { get; init; }
    public bool IsOpen { get; private set; }

    public void OnTouchBegins(Collider other) => OpenOrClose();
    public void OnTouchEnds(Collider other) => OpenOrClose();

    protected override void OnCreated()
    {
        _wings = [AddWing(-1), AddWing(1)];
        _sensor = Object.Add(new Collider { IsVolume = true, Center = Vector3.UnitY / 2, Size = new Vector3(Width, 2, 1.6f) });
    }

    /// <summary>Adds the left (−1) or right (1) wing, which turns about its post and reaches to the middle of the opening.</summary>
    private SceneObject AddWing(int side)
    {
        var length = Width / 2 - 0.12f;
        var wing = Object.AddChild("Wing", new Vector3(side * (Width / 2 - 0.1f), 0.06f, 0));
        wing.Add(new Model(Stock.Get("door wing", s =>
        {
            s.CastsShadow = false;
            s.Box(-side * length / 2, 0, 0, length, Height, 0.05, Paint.White, 0.02);
            s.Box(-side * length / 2, Height * 0.2, 0, length - 0.12, Height * 0.56, 0.07, Paint.LightWood, 0);
        }, (side, length))));
        return wing;
    }

    private void OpenOrClose()
    {
        var isSomebodyNear = _sensor.Touched.Count > 0;
        if (IsOpen == isSomebodyNear) return;
        IsOpen = isSomebodyNear;
        World.Tweens.Kill(this);
        World.Tweens.To(this, () => _angle, SetAngle, IsOpen ? OpenAngle : 0, SwingSeconds);
    }

    private void SetAngle(float angle)
    {
        _angle = angle;
        for (var i = 0; i < _wings.Length; i++)
            _wings[i].LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, i == 0 ? angle : -angle);
    }
}
