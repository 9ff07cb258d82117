using Pax.Engine;
using static Torvane.Pax.People.PeopleEvents;

namespace Torvane.Pax.Commerce;

/// <summary>Whose case the season is about: he sits in the library until it is over.</summary>
public sealed class SpecialClientGraph : PaxPeopleGraph
{
    public SpecialClientGraph()
    {
        State("Sit",
            new PeopleTeleportToZoneSlot { zoneId = PaxZonesConstants.MEETINGROOM_ID, slotType = eSlotType.Client, lockSlot = true },
            new PeoplePlayCurrentSlotAnimation());
        State("Go", new PeopleDispose());
        FromAny(DISPOSE, "Go");
    }
}

/// <summary>Somebody of the season: without a look of his own he has that of the season.</summary>
public sealed class PatientZeroController : PaxPeopleController
{
    [Inject] private readonly ISeasonsSystem _seasons = null!;

    protected override string GetVisualSuffix()
    {
        if (paxModel.visualId != 0) return $"{paxModel.visualId:00}";
        if (_seasons.CurrentSeason is { } season) return $"{season.Model.StaticModel.visualIndex:00}";
        World.Log.Error("No season active");
        return "";
    }
}

/// <summary>By which row a client comes: a season may send its own people.</summary>
public sealed class PaxClientControllerIdProvider(SeasonProceduresFeature season)
{
    public string GetClientId(bool isEventClient) =>
        isEventClient && season.GetSeasonClientId() is { Length: > 0 } special ? special : ClientsSystem.Template;
}
