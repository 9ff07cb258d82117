using Pax.Engine;
using Torvane.Online;

namespace Torvane.Kit.Example;

/// <summary>Shows somebody who moves only while the shutter is open.</summary>
public sealed class SnapshotCamera : Component, IFrame
{
    private float _elapsedTime;

    public FigurePicture Picture { get; set; } = null!;

    /// <summary>In seconds.</summary>
    public float ExposureTime { get; set; } = 2;
    public bool IsOpen { get; private set; }

    public void TakeSnapshot() => (_elapsedTime, IsOpen) = (0, true);

    public void OnFrame(float seconds)
    {
        Picture.IsStill = !IsOpen;
        if (!IsOpen) return;
        if (_elapsedTime >= ExposureTime) IsOpen = false;
        else _elapsedTime += seconds;
    }
}

/// <summary>Puts a text where other programs find it.</summary>
public sealed class CopyToClipboard : Component
{
    public Label TextLabel { get; set; } = null!;

    public void Copy() => World.App.CopyText(TextLabel.Text);
}

/// <summary>So many pictures a second are enough for this scene.</summary>
public sealed class SetupTargetFrameRate : Component
{
    public int FrameRate { get; init; } = 60;

    protected override void OnCreated() => World.App.TargetFrameRate = FrameRate;
}

/// <summary>For the next game: what it draws in each frame while it is made. The example draws nothing.</summary>
public class GameTemplateMenu : Component, ILateFrame
{
    public virtual void OnLateFrame(float seconds) { }
}

/// <summary>For the next game: what it tells the player of its events. The example keeps them to itself.</summary>
public class UINotificationController : Component
{
    public virtual void OnGameEvent(string gameEvent) { }
}

/// <summary>Two reminders, five and ten seconds from now.</summary>
public sealed class TestNotificationGenerator(World world) : LocalPushNotificationGenerator
{
    public override PendingNotification[] GenerateNotifications() => [Make(0), Make(1)];

    private PendingNotification Make(int i) => new(
        $"TITLE_{i}", $"SUBTITLE_{i}", $"DESCRIPTION_{i}", $"TEST_{i}", (world.Clock.UtcNow + world.Clock.LocalOffset).AddSeconds(5 * (i + 1)),
        imageUrl: $"IMAGEURL_{i}");
}
