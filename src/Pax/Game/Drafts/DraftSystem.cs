using Pax.Engine;
using Torvane.Core;
using Torvane.Core.Game.Utils;
using Torvane.Pax.Utils;

namespace Torvane.Pax.Game;

/// <summary>A choice that is renewed after a while, and now and then for a video.</summary>
public abstract class DraftSystem
{
    [Inject] private readonly PaxGameStaticModel _data = null!;
    [Inject] private readonly ITimeProvider _serverTime = null!;
    [Inject] private readonly GameSystem _game = null!;

    // Frames taken from a float add up to ten minutes in eight hours.
    private double _timeLeft;

    public int LeftRefreshWithVideo { get; set; }
    public int LastRefreshVideoTimestamp { get; set; }

    /// <summary>In seconds.</summary>
    public float TimeLeft
    {
        get => (float)_timeLeft;
        set => _timeLeft = value;
    }

    public int MaxRefreshWithVideo => (_data.GetConfiguration() as PaxConfigurationStaticModel)?.max_video_draft_refresh ?? 0;
    public bool CanRefreshFromVideo() => LeftRefreshWithVideo > 0;

    /// <summary>However long the step was, there is one new choice.</summary>
    public virtual void Tick(float deltaTime)
    {
        _timeLeft -= deltaTime;
        if (_timeLeft <= 0)
        {
            LeftRefreshWithVideo = MaxRefreshWithVideo;
            ResetDraftRefresh();
            GenerateCandidates();
        }
        if (_serverTime.Time - LastRefreshVideoTimestamp < TimeUtils.SECONDS_IN_DAY) return;
        (LeftRefreshWithVideo, LastRefreshVideoTimestamp) = (MaxRefreshWithVideo, _serverTime.Time);
    }

    public void RefreshCandidatesWithVideo()
    {
        LeftRefreshWithVideo--;
        GenerateCandidates();
        _game.SaveGame();
    }

    public abstract void GenerateCandidates();

    /// <summary>Called once the time is up, and not after a video: that leaves the time as it is.</summary>
    protected virtual void ResetDraftRefresh() { }
}
