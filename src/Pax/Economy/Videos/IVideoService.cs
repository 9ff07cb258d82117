namespace Torvane.Pax.Economy;

/// <summary>The game's one port for videos that are watched for a reward.</summary>
public interface IVideoService
{
    int TotalVideosWatched { get; }
    bool HasVideo { get; }

    /// <summary>All of today are watched: the next ones come tomorrow.</summary>
    bool IsOverForToday { get; }

    /// <summary>The player has bought himself free: every video counts as watched at once.</summary>
    bool HasNoAds { get; }

    /// <summary>Of a text about films: nobody tells him to watch any.</summary>
    string KeyOf(string text) => HasNoAds ? $"{text}_FREE" : text;

    /// <summary>That he can is offered by now.</summary>
    bool HasNoAdsVisible { get; }

    /// <summary>The listener gets exactly one answer.</summary>
    void WatchVideo(string context, IVideoEventsListener listener);
}

public interface IVideoEventsListener
{
    void OnVideoFinished();
    void OnVideoCanceled();
}

/// <summary>How much time a video takes off a wait, and how often.</summary>
public interface IProgressTimeReducerSystem
{
    int GetReductionTime(int timeRemaining);
    int GetRemainingCooldown(string progressId);

    /// <summary>How many videos there are for a wait of that length, and how many of them are left.</summary>
    int GetAdsLimit(int maxProgressTime);
    int GetRemainingAds(string progressId, int maxProgressTime);

    /// <summary>A wait begins that is called like one before: it has all its videos.</summary>
    void Renew(string progressId);

    /// <summary>A video has taken some time off that wait.</summary>
    void StartCooldown(string progressId, int maxProgressTime);
}
