using System.Numerics;

namespace Pax.Engine;

public readonly record struct Ray(Vector3 Origin, Vector3 Direction)
{
    public Vector3 At(float distance) => Origin + Direction * distance;
}

/// <summary>
/// Looks along its object's forward. Screen points are pixels from the lower left corner, y up; viewport points run from 0 to
/// 1. Disabled it shows nothing, but still answers.
/// </summary>
public sealed class Camera : Component
{
    /// <summary>Vertical field of view in degrees.</summary>
    public float FieldOfView { get; set; } = 26;
    public bool IsOrthographic { get; set; }

    /// <summary>Half the height that an orthographic view shows.</summary>
    public float OrthographicSize { get; set; } = 5;
    public float Near { get; set; } = 8;
    public float Far { get; set; } = 90;
    public float Aspect => Target is { } target ? (float)target.Width / target.Height
        : World.Screen.Height == 0 ? 1 : (float)World.Screen.Width / World.Screen.Height;

    /// <summary>What its picture is drawn through.</summary>
    public ShaderMaterial? Effect { get; set; }

    /// <summary>Its picture is taken into it, and not shown in the window.</summary>
    public Bitmap? Target
    {
        get;
        set
        {
            field = value;
            if (value is not null && Object is not null) StepAside();
        }
    }

    public Matrix4x4 View => Matrix4x4.CreateLookAt(Object.Position, Object.Position + Object.Forward, Object.Up);

    public Matrix4x4 Projection => IsOrthographic
        ? Matrix4x4.CreateOrthographic(2 * OrthographicSize * Aspect, 2 * OrthographicSize, Near, Far)
        : Matrix4x4.CreatePerspectiveFieldOfView(float.DegreesToRadians(FieldOfView), Aspect, Near, Far);

    public Ray ViewportRay(Vector2 point)
    {
        var half = HalfHeightAt(1);
        var aside = Object.Right * ((point.X * 2 - 1) * half * Aspect) + Object.Up * ((point.Y * 2 - 1) * half);
        return IsOrthographic
            ? new Ray(Object.Position + aside, Object.Forward)
            : new Ray(Object.Position, Vector3.Normalize(Object.Forward + aside));
    }

    /// <summary>Half the height of what is seen that far away.</summary>
    private float HalfHeightAt(float depth) =>
        IsOrthographic ? OrthographicSize : MathF.Tan(float.DegreesToRadians(FieldOfView / 2)) * depth;

    public Ray ScreenRay(Vector2 pixel) => ViewportRay(pixel / World.Screen.Size);

    /// <summary>x and y from 0 to 1 within the picture; z is the distance in front of the camera.</summary>
    public Vector3 WorldToViewport(Vector3 point)
    {
        var from = point - Object.Position;
        var depth = Vector3.Dot(from, Object.Forward);
        var half = HalfHeightAt(depth);
        if (half == 0) return new Vector3(0.5f, 0.5f, depth);
        var x = Vector3.Dot(from, Object.Right) / (half * Aspect);
        var y = Vector3.Dot(from, Object.Up) / half;
        return new Vector3(x / 2 + 0.5f, y / 2 + 0.5f, depth);
    }

    public Vector3 WorldToScreen(Vector3 point)
    {
        var viewport = WorldToViewport(point);
        return new Vector3(viewport.X * World.Screen.Width, viewport.Y * World.Screen.Height, viewport.Z);
    }

    public Vector2 ToPixel(Vector3 point) => WorldToScreen(point).AsVector2();

    /// <summary>Whoever looks at the window sees that place: no part of the interface lies over it.</summary>
    public bool Shows(Vector3 point) => IsLive && WorldToViewport(point) is { X: > 0 and < 1, Y: > 0 and < 1, Z: > 0 }
        && !World.Pointer.IsHidden(ToPixel(point));

    protected override void OnCreated()
    {
        if (Target is null) World.MainCamera ??= this;
    }

    protected override void OnEnabled()
    {
        if (!World.Stage.Cameras.Contains(this)) World.Stage.Cameras.Add(this);
    }

    protected override void OnDestroyed()
    {
        World.Stage.Cameras.Remove(this);
        StepAside();
    }

    private void StepAside()
    {
        if (World.MainCamera != this) return;
        World.MainCamera = World.Scenes.FindAll<Camera>(inactive: true).FirstOrDefault(camera => camera.Target is null);
    }
}
