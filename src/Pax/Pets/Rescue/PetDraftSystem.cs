using static Torvane.Globals.MiradorGlobalsConstants;

namespace Torvane.Pax.Pets;

/// <summary>Replaces the strays on offer every few hours, and when the player watches a video for it.</summary>
public sealed class PetDraftSystem(RescueService rescue, IGlobalsSystem globals) : DraftSystem
{
    public float GetSecondsBetweenDraftRefresh() => globals.GetInt(BASE_SECONDS_BETWEEN_PET_DRAFT_REFRESH);
    public override void GenerateCandidates() => rescue.RefreshLongestSlot();

    public RescueSaveModel GenerateSaveModel()
    {
        var save = rescue.GenerateSaveModel();
        save.timeLeft = TimeLeft;
        save.videosLeft = LeftRefreshWithVideo;
        save.lastTimestamp = LastRefreshVideoTimestamp;
        return save;
    }

    public void LoadPersistentData(RescueSaveModel save) =>
        RestoreTimers(save.timeLeft, save.videosLeft, lastDailyRenewalOfVideos: save.lastTimestamp);

    protected override void ResetDraftRefresh()
    {
        TimeLeft = GetSecondsBetweenDraftRefresh();
        rescue.ResetPassives();
    }
}
