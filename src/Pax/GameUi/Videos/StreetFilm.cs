using System.Numerics;
using Pax.Engine;
using Torvane.Cameras;
using Torvane.Online;
using Torvane.UI;

namespace Torvane.Pax.GameUi;

/// <summary>
/// A little film from our own street: the camera comes close to an animal that does something worth watching. A ring of dots
/// tells how long it still takes, and a cross ends it early. Nothing else answers meanwhile, not even Escape.
/// </summary>
public sealed class StreetFilm(SceneObject scene, IPaxCameraService camera, PaxUISystem screens, ISelectService select)
    : IVideoAdProvider
{
    private const string Neighbour = "CatOnTheWall", ShownKey = "FILMS_SHOWN";
    private const float FlySeconds = 1.2f;

    private SceneObject? _street;

    public string Name => "Linden Street Films";

    /// <summary>Remembered, or each evening would begin with the same film.</summary>
    private int Shown
    {
        get => scene.World.Preferences.GetInt(ShownKey);
        set => scene.World.Preferences.Set(ShownKey, value);
    }

    /// <summary>Each button asks in each frame, and the city is full of things: the street is looked for once.</summary>
    public bool IsVideoAvailable =>
        (_street = _street.Exists() ? _street : scene.World.Scenes.FindObject(Neighbour)?.Parent) is not null;

    public bool ShowVideo(Action<bool> onEnd)
    {
        if (!IsVideoAvailable) return false;
        var canvas = screens.Object.Get<Canvas>()!;
        var stage = StreetPlays.Begin(_street!, Shown++);
        canvas.Enabled = false;
        select.Lock(FilmScreen.CloseButton);
        camera.CloseUp(stage, FlySeconds, shot: Shot.Stage);
        scene.AddChild(nameof(FilmScreen)).Add<FilmScreen>(film => film.OnEnd = wasSeen =>
        {
            if (stage.Exists()) stage.Destroy();
            canvas.Enabled = true;
            select.Unlock();
            camera.Unlock();
            onEnd(wasSeen);
        });
        return true;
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
        if (_elapsed >= Seconds) World.Loop.Post(End); // Before the menus of the next frame: they come back with what the film has brought.
    }

    protected override void OnCreated()
    {
        Object.Add<Canvas>(canvas =>
        {
            canvas.HasOwnOrder = true;
            canvas.Order = Order;
        });
        Object.Add<iPadCanvasScaler>();
        Object.Add<Picture>(picture => picture.Color = Color.Clear);
        var ui = new Layout(Object);
        ui.Text("UI_FILM_TITLE", TextStyle.OverWorld with { Size = 21, Align = TextAlign.Left }).Size(340, 48)
            .At(Vector2.UnitY, Vector2.UnitY, 24, -40);
        var ring = ui.Row().Size(100, 100).At(Vector2.One, Vector2.One, -14, -14);
        for (var i = 0; i < Seconds; i++)
        {
            var (sin, cos) = MathF.SinCos(MathF.Tau * i / Seconds);
            Layout.Put(ring, _dots[i] = ui.Icon("badge-good", 10).At(Points.Middle, Points.Middle, sin * Radius, cos * Radius));
        }
        Layout.Put(ring, ui.Button<ButtonBase>(CloseButton, End, Tone.Red, ui.Icon("close", 24))
            .Size(48, 48).At(Points.Middle, Points.Middle));
    }

    protected override void OnDestroyed() => End();

    private void End()
    {
        var onEnd = OnEnd;
        OnEnd = null;
        if (!Object.IsDestroyed) Object.Destroy();
        onEnd?.Invoke(_elapsed >= Seconds);
    }
}
