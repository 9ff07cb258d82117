using System.Numerics;
using Pax.Engine;

namespace Torvane.Pax.Game.City;

/// <summary>Two low wings that swing open for whoever comes, and close behind the last one.</summary>
public sealed class DoorView : Component, ITouched
{
    private const float Height = 0.44f, Opening = 1.35f, Seconds = 0.25f;

    private Collider _sensor = null!;
    private SceneObject[] _wings = [];
    private float _angle;

    public float Width { get; init; }
    public bool IsOpen { get; private set; }

    public void OnTouchBegins(Collider other) => Refresh();
    public void OnTouchEnds(Collider other) => Refresh();

    protected override void OnCreated()
    {
        _wings = [AddWing(-1), AddWing(1)];
        _sensor = Object.Add(new Collider { IsVolume = true, Center = Vector3.UnitY / 2, Size = new Vector3(Width, 2, 1.6f) });
    }

    /// <summary>It hangs at one post and reaches to the middle.</summary>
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

    private void Refresh()
    {
        if (IsOpen == _sensor.Touched.Count > 0) return;
        IsOpen = !IsOpen;
        World.Tweens.Kill(this);
        World.Tweens.To(this, () => _angle, Swing, IsOpen ? Opening : 0, Seconds);
    }

    private void Swing(float angle)
    {
        _angle = angle;
        for (var i = 0; i < _wings.Length; i++)
            _wings[i].LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, i == 0 ? angle : -angle);
    }
}
