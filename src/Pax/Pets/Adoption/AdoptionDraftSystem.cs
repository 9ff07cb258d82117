using Pax.Engine;
using Torvane.UI;
using static Torvane.Globals.MiradorGlobalsConstants;

namespace Torvane.Pax.Pets;

/// <summary>Now and then all families give way to others.</summary>
public sealed class AdoptionDraftSystem(AdoptionSystem adoption, IGlobalsSystem globals, ITutorialsSystem tutorials) : DraftSystem
{
    /// <summary>The guide ends as the player gives his first guest away, which takes a while.</summary>
    private const float SecondsAfterGuide = 60;

    /// <summary>Nobody comes before the guide is done, so its only family stays as long as it runs.</summary>
    public override void Tick(float deltaTime)
    {
        var least = deltaTime + SecondsAfterGuide;
        if (TimeLeft < least && tutorials.ActiveTutorial?.Id == nameof(eTutorial.ADOPTION)) TimeLeft = least;
        base.Tick(deltaTime);
    }

    public override void GenerateCandidates() => adoption.RefreshAdoptionDraft();

    public AdoptionSaveModel GenerateSaveModel()
    {
        var record = adoption.GenerateSaveModel();
        record.timeToNextDraft = TimeLeft;
        return record;
    }

    public void LoadPersistentData(AdoptionSaveModel record) => TimeLeft = record.timeToNextDraft;

    protected override void ResetDraftRefresh()
    {
        TimeLeft = globals.GetInt(BASE_SECONDS_BETWEEN_ADOPTION_DRAFT_REFRESH);
        adoption.ResetPassives();
    }
}
