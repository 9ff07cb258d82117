using Pax.Tests.Game;
using Pax.Tests.Game.Start;
using Torvane.Pax.GameUi;
using Torvane.Pax.Pets;
using Torvane.UI;

namespace Pax.Tests.Pets;

public sealed class AdoptionTests
{
    private const int DraftSeconds = 8 * 3600;

    [Fact]
    public void Three_families_come_once_the_guide_is_done_and_wait_over_a_restart()
    {
        using var folder = new TestFolder();
        using var earlier = new Practice(folder.FullName);
        var before = Describe(earlier);
        Assert.Equal(3, before.Count);
        earlier.World.Play(60);
        Assert.Equal(before, Describe(earlier));
        using var later = earlier.Restart(folder.FullName);
        Assert.Equal(before, Describe(later));
        Assert.Empty(later.Problems);

        using var beginner = new PlayedGame(done: [nameof(eTutorial.INTRO)]).UntilPlaying();
        var practice = new RunningPractice(beginner.World);
        practice.World.Play(10);
        Assert.Empty(practice.Get<AdoptionSystem>().Families);
        practice.Do(practice.Get<AdoptionSystem>().ForceFamily);
        Assert.Single(practice.Get<AdoptionSystem>().Families);
    }

    [Fact]
    public void Every_eight_hours_others_come_all_in_one_frame()
    {
        using var practice = new Practice();
        var (adoption, draft) = (practice.Get<AdoptionSystem>(), practice.Get<AdoptionDraftSystem>());
        var (before, changes) = (adoption.Families.ToList(), 0);
        adoption.FamiliesChanged += () => changes++;
        practice.Do(() => draft.Tick(draft.TimeLeft - 0.01f));
        Assert.Equal(before, adoption.Families);
        practice.World.Step(0.02f);
        Assert.Equal((3, 1), (adoption.Families.Except(before).Count(), changes));
        Assert.InRange(draft.TimeLeft, DraftSeconds - 1, DraftSeconds);

        practice.Do(adoption.OnVideoButtonClicked);
        Assert.Equal(2, adoption.VideosLeft);
        practice.Do(() => draft.Tick(30 * DraftSeconds));
        practice.World.Step(0.02f);
        Assert.Equal((2, 3), (changes, adoption.VideosLeft));
        Assert.Empty(practice.Problems);
    }

    /// <summary>As a save tells them apart: their numbers are new each time.</summary>
    private static List<string> Describe(Practice practice) => practice.Get<AdoptionSystem>().Families.Select(family =>
        $"{family.Gender} {family.NameId} {string.Join(',', family.DesiredTags)} not {string.Join(',', family.UndesiredTags)} "
        + string.Join(',', family.Portrait.Layers)).ToList();
}
