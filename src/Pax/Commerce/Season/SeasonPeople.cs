using Pax.Engine;
using static Torvane.Pax.People.PeopleEvents;

namespace Torvane.Pax.Commerce;

/// <summary>What the client of the season's case does: he sits in the meeting room until the case is over.</summary>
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

/// <summary>A client whom a season sends. If he has no visualId, the season's visualIndex says how he looks.</summary>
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

/// <summary>Finds the id of the row in people.json for a new client.</summary>
public sealed class PaxClientControllerIdProvider(SeasonProceduresFeature season)
{
    /// <param name="isEventClient">
    /// True for the special client of the current season. If there is no season, the result is the id of an ordinary client all the same.
    /// </param>
    public string GetClientId(bool isEventClient) =>
        isEventClient && season.GetSeasonClientId() is { Length: > 0 } special ? special : ClientsSystem.Template;
}
