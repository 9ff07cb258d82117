using System.Collections;
using Pax.Engine;
using Torvane.Core;
using Torvane.Core.Audio;
using Torvane.Pax.Game.City;
using Torvane.Pax.Game.UI;
using Task = Torvane.Core.Task;

namespace Torvane.Pax.Game.Start;

public sealed class TaskOpenCity : Task
{
    protected override void DoStart() => StartRoutine(Open());

    private IEnumerator Open()
    {
        var loading = World.Scenes.LoadOverFrames(CityScene.Name);
        while (!loading.IsDone) yield return null;
        RoomSelection.AddColliders(World.Scenes.Find(CityScene.Name)!);
        Complete();
    }
}

public sealed class TaskInitializeGame : InstantTask
{
    [Inject] private readonly GameSystem _game = null!;

    protected override void Do() => _game.Initialize();
}

public sealed class TaskStartGame : InstantTask
{
    [Inject] private readonly GameSystem _game = null!;

    protected override void Do() => _game.StartGame();
}

public sealed class TaskShowMainMenu : Task
{
    [Inject] private readonly PaxUISystem _uiSystem = null!;

    protected override void DoStart() => _uiSystem.ShowMainMenu(Complete);
}

public sealed class TaskPlayOfficeMusic : InstantTask
{
    [Inject] private readonly IMusicService _music = null!;

    protected override void Do()
    {
        _music.StopMusic();
        _music.PlayMusic();
    }
}

/// <summary>Nothing that happens while the city gets ready is heard.</summary>
public sealed class TaskLoadVolumeData : InstantTask
{
    [Inject] private readonly ISoundService _sounds = null!;

    protected override void Do() => _sounds.Volume = 0;
}

public sealed class TaskRestoreAudioVolume : InstantTask
{
    private const float Delay = 0.8f, Duration = 1;

    [Inject] private readonly ISoundService _sounds = null!;

    protected override void Do() => World.Tweens.Sequence(this).Interval(Delay)
        .Append(World.Tweens.To(this, () => _sounds.Volume, volume => _sounds.Volume = volume, 1, Duration));
}

public sealed class TaskDisposeGame : InstantTask
{
    [Inject] private readonly GameSystem _game = null!;
    [Inject] private readonly IMusicService _music = null!;

    protected override void Do()
    {
        _game.Pause();
        _game.Dispose();
        _music.StopMusic();
    }
}
