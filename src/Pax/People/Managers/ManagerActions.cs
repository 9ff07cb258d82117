using System.Collections;
using Pax.Engine;
using Torvane.Pax.Game.City;
using static Torvane.Pax.People.PeopleEvents;

namespace Torvane.Pax.People;

/// <summary>A robot stands in its area for good. A season's helper is busy at the senior partner's house until the season is over.</summary>
public sealed class ManagerGraph : PaxPeopleGraph
{
    public ManagerGraph()
    {
        State("Look", new ManagerIsSeasonManager()).On(YES, "Go").On(NO, "Work");
        State("Work", new AutoManagerWork());
        State("Go", new ManagerMoveToRandomSlot
        {
            zoneId = PaxZonesConstants.MEETINGROOM_ID, mustBeFree = true, lockSlot = true,
            zoneNotFoundEvent = ERROR, slotNotFoundEvent = ERROR,
        }).On(NAVIGATION_COMPLETED, "Busy").On(NAVIGATION_ERROR, "Busy");
        State("Busy", new Season01ManagerIdle());
        State("Rest", new PeopleFreeCurrentSlot(), new PeopleWait(2, 4)).Then("Go");
        FromAny(ERROR, "Rest");
    }
}

/// <summary>To a place for helpers, or for one of their kind.</summary>
public sealed class ManagerMoveToRandomSlot : PeopleMoveToAssociatedZoneSlot
{
    public Variable<string> zoneId = "";
    public eSlotType[] extraTypes = [];

    protected override string GetZoneId() => zoneId.Value;
    protected override bool Fits(SlotController slot) => IsForHelper(Person, slot, extraTypes);

    public static bool IsForHelper(PaxPeopleController helper, SlotController slot, eSlotType[] extraTypes)
    {
        var type = (eSlotType)slot.Type;
        return type == eSlotType.Manager || extraTypes.Contains(type)
            || type.ToString() == helper.paxModel.paxStaticModel.specialSlotType;
    }
}

public sealed class ManagerIsSeasonManager : PaxPeopleFsmBaseAction
{
    [Inject] private readonly PaxGameStaticModel _data = null!;

    protected override void OnEnter()
    {
        var id = Person.paxModel.paxStaticModel.id;
        var row = _data.GetManager(id);
        if (row is null) World.Log.Error($"Could not find manager static model with id {id}");
        Tell(row is { isSeasonal: true } ? YES : NO);
    }
}

/// <summary>
/// A season's helper is busy at his place, and what stands in the library joins in. Then he walks up to it anew, for as long as the
/// state lasts.
/// </summary>
public sealed class Season01ManagerIdle : PaxPeopleFsmBaseAction
{
    [Inject] private readonly IZonesSystem _zones = null!;

    protected override void OnEnter() => RunRoutine(Idle());

    private IEnumerator Idle()
    {
        while (Person.Slot.CurrentLockedSlot is { view: MiradorSlotView place } slot)
        {
            Person.Navigation?.Teleport(place.Position, place.Rotation);
            (_zones.Find(PaxZonesConstants.MEETINGROOM_ID) as PaxZoneController)?.View?.PlayLinkedAnimators(place.animationName);
            if (place.waitForAnimationEnd) yield return PersonRoutines.PlayToEnd(Person, place.animationName);
            else Person.Animation?.PlayAnimation(place.animationName);
            yield return Wait.Seconds(World.Random.Float(place.minDelay, place.maxDelay));
            var way = new PersonGoToSlot(Person, slot);
            yield return way.Execute();
            if (!way.HasArrived) break;
        }
        Tell(ERROR);
    }
}
