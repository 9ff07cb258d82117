using Pax.Engine;
using Torvane.Core.Game.Utils.ExtensionMethods;
using Torvane.UI;

namespace Torvane.Pax.GameUi;

/// <summary>A video for a reward. It looks by itself whether one can be watched.</summary>
public class VideoButton : ButtonBase, IVideoEventsListener, IFrame
{
    public Action? onVideoWatched, onVideoCanceled;

    protected const string Over = "UI_FILMS_TOMORROW";

    private string _text = "";
    private object[] _arguments = [];
    private bool _isOver;

    [Inject] protected readonly IVideoService _videoService = null!;

    public Picture Icon { get; set; } = null!;
    public Label Label { get; set; } = null!;

    /// <summary>What the video is watched for, as reports name it.</summary>
    public string Context { get; set; } = "";

    /// <summary>It can be watched once, until <see cref="VideoWatched"/> is taken back.</summary>
    public bool HasVideoWatchedState { get; set; }
    public bool VideoWatched { get; set; }

    /// <summary>
    /// How long the wait still takes that a video would shorten, in seconds. If it is over before the video is, there is none.
    /// </summary>
    public int RemainingTime { get; set; } = int.MaxValue;

    /// <summary>What the button says as long as there are videos today.</summary>
    public void Say(string text, params object[] arguments)
    {
        _text = text;
        _arguments = arguments;
        if (!_isOver) Label.Localize(text, "", arguments);
    }

    public virtual void Watch() => _videoService.WatchVideo(Context, this);

    public virtual void OnVideoFinished()
    {
        VideoWatched = true;
        if (!_videoService.HasNoAds) Rest(Pointer.LongCalmSeconds); // What the film has brought wants to be seen before the next one.
        onVideoWatched?.Invoke();
        Refresh();
    }

    public void OnVideoCanceled() => onVideoCanceled?.Invoke();
    public virtual void OnFrame(float seconds) => Refresh();

    public virtual void Refresh()
    {
        SayWhen();
        if (HasVideoWatchedState && VideoWatched) Look("check", canPress: false);
        else LookForVideo();
    }

    /// <summary>
    /// Lets the button be pressed while there is a video. Whoever has bought himself free of them gets the reward without one.
    /// </summary>
    protected void LookForVideo()
    {
        if (_videoService.HasNoAds) Look("doorman", canPress: RemainingTime > 0);
        else if (_videoService.HasVideo && RemainingTime > FilmScreen.Seconds) Look("video", canPress: true);
        else Look("hourglass", canPress: false);
    }

    protected bool IsOverForToday => _videoService.IsOverForToday && !(HasVideoWatchedState && VideoWatched);

    private void SayWhen()
    {
        if (_isOver == IsOverForToday) return;
        _isOver = !_isOver;
        if (_isOver) Label.Localize(Over);
        else Say(_text, _arguments);
    }

    protected void Look(string icon, bool canPress)
    {
        Icon.Image = icon;
        if (Interactable != canPress) Interactable = canPress;
    }
}

/// <summary>A video that takes time off a wait. Each wait has so many, and a pause between them.</summary>
public sealed class ReduceTimeVideoButton : VideoButton
{
    private const int Tomorrow = int.MaxValue;

    private string _progressId = "";
    private int _maxProgressTime;
    private (int Seconds, string Language)? _shown;

    [Inject] private readonly IProgressTimeReducerSystem _reducer = null!;

    /// <summary>What it said when it was pressed, in seconds: the wait goes on while the film runs.</summary>
    public int PromisedTime { get; private set; }

    public void SetData(string progressId, int maxProgressTime, string analyticsContext)
    {
        _progressId = progressId;
        _maxProgressTime = maxProgressTime;
        Context = analyticsContext;
        _shown = null;
    }

    public override void Watch()
    {
        PromisedTime = _reducer.GetReductionTime(RemainingTime);
        base.Watch();
    }

    /// <summary>Hides the button while there is nothing to save.</summary>
    public void RefreshReduceTime(int remainingTime)
    {
        RemainingTime = remainingTime;
        Object.ActiveSelf = _reducer.GetReductionTime(remainingTime) >= 1;
        if (_shown is null) Refresh(); // Another wait: its first picture may come before its own frame.
    }

    public override void Refresh()
    {
        var cooldown = _reducer.GetRemainingCooldown(_progressId);
        if (_reducer.GetRemainingAds(_progressId, _maxProgressTime) < 1)
        {
            Look("check", canPress: false);
            Write(0);
        }
        else if (cooldown >= 1)
        {
            Look("clock", canPress: false);
            Write(cooldown);
        }
        else
        {
            LookForVideo();
            Write(IsOverForToday ? Tomorrow : -Math.Min(_reducer.GetReductionTime(RemainingTime), RemainingTime));
        }
    }

    /// <summary>What it saves has a minus before it.</summary>
    private void Write(int seconds)
    {
        if (_shown == (seconds, World.Texts.Language)) return;
        _shown = (seconds, World.Texts.Language);
        var time = Math.Abs(seconds).ToShortReadableTime(World.Texts, 2, TIME_UNIT.SECOND, TIME_UNIT.DAY);
        Label.Text = seconds switch { 0 => "", Tomorrow => World.Texts.Get(Over), < 0 => $"−{time}", _ => time };
    }
}
