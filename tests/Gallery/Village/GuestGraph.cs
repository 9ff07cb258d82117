using System.Collections;
using System.Numerics;
using Pax.Engine;
using Torvane.People.Fsm;
using static Torvane.People.PeopleNavigationSubController;

namespace Pax.Gallery;

/// <summary>State graph of a guest: he finds a place and takes it, waits for a second guest if the place requires one, pays, and leaves.</summary>
internal sealed class GuestGraph : PeopleGraph
{
    private const string Zone = "Zone", Favourite = "Favourite";

    public GuestGraph(VillageTill till, RandomSource random)
    {
        var zone = Variable(Zone, "");
        var favourite = Variable(Favourite, "");
        var animation = Variable("Animation", "");
        var place = Variable("Place", 0);
        var other = Variable("Other", 0);
        var otherPlace = Variable("OtherPlace", 0);
        var point = Variable("Point", Vector3.Zero);
        var turn = Variable("Turn", Quaternion.Identity);

        State("Look round", new PeopleAsk(_ => random.Succeeds(0.5f), "ALONE", "TOGETHER"))
            .On("ALONE", "Find a hut").On("TOGETHER", "Find a table");
        State("Find a hut", new ZoneFindByType
            { zoneType = Huts.Hut, selectRandom = true, storeZoneId = zone, onZoneFoundEvent = "FOUND" }).On("FOUND", "See whether it stands");
        State("Find a table", new ZoneFindChidlByType
        {
            parentZoneId = Huts.Green, childZoneType = Huts.Table, selectRandom = true, storeChildZoneId = zone, onChildFoundEvent = "FOUND",
        }).On("FOUND", "See whether it stands");
        State("See whether it stands", new ZoneIsBuilt { ZoneID = zone, YesEvent = "BUILT", NoEvent = "NOT_YET" })
            .On("BUILT", "Choose a place").On("NOT_YET", "Stand about");
        State("Choose a place", new PeopleDo(_ => place.Value = random.Int(0, 2)), new ZoneGetSlotAssociatedId
        {
            zoneId = zone, slotId = place, storeAssociatedId = other, onAssociatedIdFoundEvent = "TAKEN", onNoAssociatedIdFoundEvent = "FREE",
        }).On("FREE", "Take it").On("TAKEN", "Watch");

        State("Take it", new ZoneAssignSlot { zoneId = zone, slotId = place, idToAssign = PeopleId },
            new PeopleGoToPlace { zoneId = zone, slotId = place, arrivedEvent = "THERE", lostEvent = "LOST" })
            .On("THERE", "Sit down").On("LOST", "Leave it");
        State("Sit down", new ZoneReachSlot { zoneId = zone, slotId = place },
            new ZoneGetSlotAnimation { zoneId = zone, slotId = place, storeAnimationName = animation },
            new PeopleTriggerAnimation { triggerName = animation }).Then("See who is there");
        State("See who is there", new ZoneCanUseSlot { zoneId = zone, slotId = place, yesEvent = "ALL", noEvent = "MISSING" })
            .On("ALL", "Greet").On("MISSING", "Wait");
        State("Wait", new PeopleWait(1, 2)).Then("Have patience");
        State("Have patience", new PeopleAsk(_ => random.Succeeds(0.9f), "STAY", "ENOUGH"))
            .On("STAY", "See who is there").On("ENOUGH", "Leave it");
        State("Greet", new ZoneGetLinkedSlotId
        {
            zoneId = zone, slotId = place, storeLinkedSlotId = otherPlace, onLinkedSlotEvent = "SHARED", onNoLinkedSlotEvent = "ALONE",
        }).On("SHARED", "Wave").On("ALONE", "Enjoy it");
        State("Wave", new PeopleTriggerAnimation { triggerName = PeopleClips.Wave, onAnimationFinishedEvent = "WAVED" }).On("WAVED", "Enjoy it");
        State("Enjoy it", new PeopleTriggerAnimation { triggerName = animation }, new PeopleUsePlace { zoneId = zone, finishedEvent = "DONE" })
            .On("DONE", "Pay");
        State("Pay", new PeopleDo(_ => till.LeaveOnTable(3)), new PeopleSendStringData { variableName = Favourite, variableValue = zone })
            .Then("Leave it");
        State("Leave it", new ZoneLeaveSlot { zoneId = zone, slotId = place }, new ZoneFreeSlot { zoneId = zone, slotId = place },
            new PeopleSendEvent { eventName = "LEFT" }).On("LEFT", "Decide");

        // A guest whose place is taken watches from behind it.
        State("Watch", new ZoneGetSlotWorldPoint { zoneId = zone, slotId = place, storeWorldPoint = point, storeRotation = turn },
            new PeopleDo(_ => point.Value += new Vector3(random.Float(-1, 1), 0, 1.3f)),
            new PeopleMoveToPoint { worldPoint = point, hasToLook = true, rotation = Quaternion.Identity })
            .On(NAVIGATION_COMPLETED_EVENT, "Cheer").On(NAVIGATION_ERROR_EVENT, "Decide");
        State("Cheer", new PeopleTriggerAnimation { triggerName = "Cheer", onAnimationFinishedEvent = "CHEERED" }).On("CHEERED", "Decide");
        State("Stand about", new PeopleDo(_ => point.Value = new Vector3(random.Float(-5, 5), 0, 4)), new PeopleMoveToPoint { worldPoint = point },
            new PeopleWait(1, 2)).Then("Stop");
        State("Stop", new PeopleStopMoving(), new PeopleRotate { rotation = Quaternion.Identity }).On(NAVIGATION_COMPLETED_EVENT, "Decide");

        State("Decide", new PeopleAsk(_ => random.Succeeds(0.6f), "STAY", "GO")).On("STAY", "Remember").On("GO", "Go home");
        State("Remember", new PeopleAsk(_ => favourite.Value != "" && random.Succeeds(0.3f), "AGAIN", "ELSEWHERE"))
            .On("AGAIN", "Go back").On("ELSEWHERE", "Look round");
        State("Go back", new PeopleSendStringData { variableName = Zone, variableValue = favourite }).Then("See whether it stands");
        State("Go home", new PeopleChangeAnimationState { parameterName = PeopleClips.HasLoad },
            new PeopleMoveToPoint { worldPoint = Village.Gate, hasToChangeSpeed = true, speed = 1.5f })
            .On(NAVIGATION_COMPLETED_EVENT, "Gone").On(NAVIGATION_ERROR_EVENT, "Gone");
        State("Gone", new PeopleDespawn());
        Hears("ALONE", "TOGETHER", "STAY", "ENOUGH", "GO", "AGAIN", "ELSEWHERE", "LEFT");
    }
}

/// <summary>Walks to a place. If the place has a point before it, walks to that point and then jumps onto the place.</summary>
internal sealed class PeopleGoToPlace : PeopleFsmBaseAction
{
    [Inject] private readonly IZonesSystem _zones = null!;

    public Variable<string> zoneId = "";
    public Variable<int> slotId = 0;
    public GraphEvent? arrivedEvent, lostEvent;

    protected override void OnEnterInternal() => StartRoutine(Go(_zones.Find(zoneId.Value)!.Slots.FindSlot(slotId.Value)!));

    private IEnumerator Go(SlotController place)
    {
        var walk = new PersonGoToSlot(Person, place);
        yield return walk.Execute();
        SendEvent(walk.HasArrived ? arrivedEvent : lostEvent);
    }
}

/// <summary>Uses a place for as long as a job of its zone takes. Shows the job's progress over the person.</summary>
internal sealed class PeopleUsePlace : PeopleFsmBaseAction, ITimedJobEventsListener
{
    [Inject] private readonly IZonesSystem _zones = null!;

    public Variable<string> zoneId = "";
    public GraphEvent? finishedEvent;

    public void OnJobStarted(TimedJobController job) => Person.TimedJob?.OnJobStarted(job);
    public void OnJobProgress(TimedJobController job) => Person.TimedJob?.OnJobProgress(job);

    public void OnJobFinished(TimedJobController job)
    {
        Person.TimedJob?.OnJobFinished(job);
        SendEvent(finishedEvent);
    }

    protected override void OnEnterInternal() => _zones.Find(zoneId.Value)!.TimedJobs.CreateJob(this).Start();
}
