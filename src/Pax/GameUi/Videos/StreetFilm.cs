using System.Numerics;
using Pax.Engine;
using Torvane.Cameras;
using Torvane.Online;
using Torvane.Pax.Game.City;
using Torvane.UI;

namespace Torvane.Pax.GameUi;

/// <summary>
/// A little film from our own street: the camera comes close to an animal that does something worth watching. A ring of dots
/// tells how long it still takes, and a cross ends it early. Nothing else answers meanwhile, not even Escape.
/// </summary>
public sealed class StreetFilm(SceneObject scene, IPaxCameraService camera, PaxUISystem screens, ISelectService select)
    : IVideoAdProvider
{
    private const string Cat = "CatOnTheWall";
    private const float FlySeconds = 1.2f, CloseView = 8;

    /// <summary>Where the cat has room to turn: beside the door, out of everybody's way.</summary>
    private static readonly Vector3 s_stage = new(21.9f, 0.02f, 23.8f);

    private SceneObject? _cat;

    public string Name => "Linden Street Films";

    /// <summary>Each button asks in each frame, and the street is full of things: the cat is looked for once.</summary>
    public bool IsVideoAvailable => (_cat = _cat.Exists() ? _cat : scene.World.Scenes.FindObject(Cat)) is not null;

    public bool ShowVideo(Action<bool> onEnd)
    {
        if (!IsVideoAvailable || camera.Camera is not { } lens) return false;
        var (place, zoom, view) = (camera.ViewportToWorldPoint(new Vector2(0.5f)), camera.ZoomFactor, lens.FieldOfView);
        var (canvas, play) = (screens.Object.Get<Canvas>()!, HuntTail(_cat!));
        canvas.Enabled = false;
        select.Lock(FilmScreen.CloseButton);
        camera.Lock();
        camera.CenterOnPoint(s_stage, 0, FlySeconds);
        var closer = lens.World.Tweens.FromTo(lens, view, value => lens.FieldOfView = value, CloseView, FlySeconds)
            .Ease(Ease.SineInOut);
        scene.AddChild(nameof(FilmScreen)).Add<FilmScreen>(film => film.OnEnd = wasSeen =>
        {
            closer.Kill();
            play.Complete();
            canvas.Enabled = true;
            lens.FieldOfView = view;
            select.Unlock();
            camera.Unlock();
            camera.CenterOnPoint(place, zoom, FlySeconds);
            onEnd(wasSeen);
        });
        return true;
    }

    /// <summary>Round and round, a rest to think, and round the other way. It is never caught.</summary>
    private static Sequence HuntTail(SceneObject cat)
    {
        var (home, turn, habit, tweens) = (cat.Position, cat.LocalRotation, cat.Get<Habit>()!, cat.World.Tweens);
        return tweens.Sequence(cat)
            .Append(tweens.FromTo(cat, 0, share => cat.Position = Vector3.Lerp(home, s_stage, share), 1, 0.4f))
            .Append(() => habit.Do("walk", 4)).Append(Spin(3, 4))
            .Append(() => habit.Do("sit", 2.5f)).Interval(2.5f)
            .Append(() => habit.Do("walk", 4)).Append(Spin(-4, 4))
            .Append(() => habit.Do("happy", 4)).Interval(FilmScreen.Seconds)
            .Append(() => (cat.Position, cat.LocalRotation) = (home, turn));

        Tween Spin(int rounds, float seconds) => tweens.FromTo(cat, 0,
            share => cat.LocalRotation = turn * Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.Tau * rounds * share),
            1, seconds);
    }
}

/// <summary>All that lies over a film: a ring with a dot for each second, and the way out in its middle.</summary>
public sealed class FilmScreen : Component, IFrame
{
    public const int Seconds = 15;
    public const string CloseButton = "FilmClose";

    /// <summary>Over everything else of the game.</summary>
    private const int Order = 700;
    private const float Radius = 36;

    private readonly Picture[] _dots = new Picture[Seconds];
    private float _elapsed;

    /// <summary>Whether it was seen to its end. Told once, also when the window closes.</summary>
    public Action<bool>? OnEnd { get; set; }

    public void OnFrame(float seconds)
    {
        _elapsed += seconds;
        for (var i = 0; i < Seconds; i++) _dots[i].Enabled = i >= (int)_elapsed;
        if (_elapsed >= Seconds) End(wasSeen: true);
    }

    protected override void OnCreated()
    {
        Object.Add<Canvas>(canvas => (canvas.HasOwnOrder, canvas.Order) = (true, Order));
        Object.Add<iPadCanvasScaler>();
        Object.Add<Picture>(picture => picture.Color = Color.Clear);
        var ui = new Layout(Object);
        var ring = ui.Row().Size(100, 100).At(Vector2.One, Vector2.One, -14, -14);
        for (var i = 0; i < Seconds; i++)
        {
            var (sin, cos) = MathF.SinCos(MathF.Tau * i / Seconds);
            Layout.Put(ring, _dots[i] = ui.Icon("badge-good", 10).At(Points.Middle, Points.Middle, sin * Radius, cos * Radius));
        }
        Layout.Put(ring, ui.Button<ButtonBase>(CloseButton, () => End(wasSeen: false), Tone.Red, ui.Icon("close", 24))
            .Size(48, 48).At(Points.Middle, Points.Middle));
    }

    protected override void OnDestroyed() => End(wasSeen: false);

    private void End(bool wasSeen)
    {
        var onEnd = OnEnd;
        OnEnd = null;
        if (!Object.IsDestroyed) Object.Destroy();
        onEnd?.Invoke(wasSeen);
    }
}
