using Pax.Engine;
using Torvane.Cameras;
using Torvane.Core.Audio;
using Torvane.Pax.Game.UI;
using Torvane.UI;

namespace Torvane.Pax.Game;

/// <summary>Sets up the systems of the game, steps them in order while it is played, and ends them.</summary>
public sealed class GameSystem : Component, IFrame
{
    [Inject] private readonly ICameraService _camera = null!;
    [Inject] private readonly ISelectService _select = null!;
    [Inject] private readonly IMusicService _music = null!;
    [Inject] private readonly PaxUISystem _uiSystem = null!;

    public bool IsInitialized { get; private set; }
    public bool IsPlaying { get; private set; }

    public void Initialize()
    {
        if (IsInitialized) return;
        _camera.Initialize();
        _select.Initialize();
        _uiSystem.Initialize();
        IsInitialized = true;
    }

    public void StartGame() => IsPlaying = true;
    public void Pause() => IsPlaying = false;

    public void OnFrame(float seconds)
    {
        if (!IsInitialized || !IsPlaying) return;
        _uiSystem.Tick(seconds);
        _music.Tick(seconds);
        _camera.Tick(seconds);
    }

    public void Dispose()
    {
        if (!IsInitialized) return;
        _uiSystem.Dispose();
        _select.Dispose();
        _camera.Dispose();
        IsInitialized = false;
    }

    /// <summary>A scene may be closed before it could be left in order.</summary>
    protected override void OnDestroyed() => Dispose();
}
