using Pax.Engine;
using Torvane.UI;

namespace Torvane.Pax.GameUi;

/// <summary>Two ways to shorten a wait: a video takes some time off it, gems end it now.</summary>
public sealed class OroVideosGemsButton : Component
{
    private string _videosId = "";
    private int _maxProgressTime, _remainingTime, _videosShown = -1;

    [Inject(Optional = true)] private readonly IProgressTimeReducerSystem? _reducer = null;
    [Inject] private readonly GameSystem _gameSystem = null!;

    public ReduceTimeVideoButton Video { get; set; } = null!;
    public BuyButton Finish { get; set; } = null!;
    public Label VideosLeft { get; set; } = null!;

    /// <summary>With the seconds that are saved.</summary>
    public Action<int>? onVideoWatched;

    /// <param name="videosId">Names the wait: each has its own number of videos.</param>
    /// <param name="maxProgressTime">How long all of it takes, in seconds.</param>
    public void SetData(string videosId, int maxProgressTime, string context)
    {
        (_videosId, _maxProgressTime) = (videosId, maxProgressTime);
        Video.SetData(videosId, maxProgressTime, context);
    }

    public void Show(int remainingTime, int finishPrice)
    {
        _remainingTime = remainingTime;
        Video.RefreshReduceTime(remainingTime);
        Finish.SetPrice(finishPrice);
        var left = _reducer?.GetRemainingAds(_videosId, _maxProgressTime) ?? 0;
        if (left == _videosShown) return;
        _videosShown = left;
        VideosLeft.Text = string.Format(World.Texts.Get("UI_ADS"), Math.Max(0, left));
    }

    internal void OnVideoWatched()
    {
        if (_reducer is null) return;
        var saved = _reducer.GetReductionTime(_remainingTime);
        _reducer.StartCooldown(_videosId, _maxProgressTime);
        onVideoWatched?.Invoke(saved);
        _gameSystem.SaveGame();
    }
}
