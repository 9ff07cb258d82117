using Pax.Engine;
using Pax.Tests.Game;
using Pax.Tests.Game.Start;
using Torvane.Core;
using Torvane.Pax.Commerce;
using Torvane.Pax.Economy;
using Torvane.Pax.People;

namespace Pax.Tests.Commerce;

/// <summary>Seasons that no player meets, played with sample rows.</summary>
public sealed class SeasonTests
{
    private const int Day = 24 * 3600;

    private static Practice Play(string? folder = null) => new(new PlayedGame(folder, hasSampleTables: true).UntilPlaying());

    private static Practice PlaySeason(string? folder = null)
    {
        var practice = Play(folder);
        practice.Do(() => Season(practice).TryStartSeason(force: true));
        practice.Game.Until(() => Season(practice).IsActive);
        return practice;
    }

    private static SeasonController Season(RunningPractice practice) => practice.Get<ISeasonsSystem>().CurrentSeason!;
    private static SeasonPrizeModel Prize(RunningPractice practice, int place) => Season(practice).Model.Prizes[place];

    private static void Claim(Practice practice, int place)
    {
        practice.Do(() => Season(practice).TryClaimPrize(Prize(practice, place)));
        practice.Game.Until(() => Season(practice).IsPrizeClaimed(Prize(practice, place)));
        practice.World.Play(4);
    }

    [Fact]
    public void A_season_begins_points_open_steps_and_free_prizes_come_once()
    {
        using var practice = PlaySeason();
        Assert.Equal("SEASON_STICK", Season(practice).Id);
        practice.Do(() => Season(practice).AddSeasonPoints(20));
        Assert.True(Season(practice).HasPendingPrizesToCollect);
        Claim(practice, 1);
        Assert.Equal(55, practice.Get<CurrencyService>().Gems);
        Claim(practice, 3);
        Assert.Equal(800, practice.Money.GetAmount(), 3);
        Claim(practice, 3);
        Assert.Equal((800, 55), (Math.Round(practice.Money.GetAmount()), practice.Get<CurrencyService>().Gems));
        Assert.Empty(practice.Problems);
    }

    [Fact]
    public void A_season_may_send_its_own_people_in_its_own_look()
    {
        using var practice = Play();
        var (feature, ids) = (practice.Get<SeasonProceduresFeature>(), practice.Get<PaxClientControllerIdProvider>());
        Assert.Equal(("PATIENT_ZERO", "CLIENT"), (ids.GetClientId(isEventClient: true), ids.GetClientId(isEventClient: false)));
        Assert.Null(feature.GetMeetingRoom());
        practice.Build("MEETING_01");
        Assert.Equal("MEETING_01", feature.GetMeetingRoom()!.model.id);
        var guest = practice.Get<PaxPeopleSystem>().CreateController("PATIENT_ZERO")!;
        practice.Do(guest.SpawnInWorld);
        Assert.NotNull(guest.View!.VisualData);
        Assert.Empty(practice.Problems);
    }
}
