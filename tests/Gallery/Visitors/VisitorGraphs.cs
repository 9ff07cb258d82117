using Pax.Engine;
using Torvane.People;
using Torvane.People.Fsm;

namespace Pax.Gallery;

/// <summary>Somebody who spends a while in the practice: one errand after the other, then home.</summary>
internal sealed class VisitorGraph : PeopleGraph
{
    public VisitorGraph(Spots spots)
    {
        State("Arrive", new BeginErrand()).On("RETURN_TO_PARENT", "Decide");
        State("Decide", new StayOrGo { stay = "STAY", go = "GO" }).On("STAY", "Arrive").On("GO", "Go home");
        State("Go home", new PeopleMoveToPoint { worldPoint = spots.BusStop })
            .On("NAVIGATION_COMPLETED", "Gone").On("NAVIGATION_ERROR", "Gone");
        State("Gone", new PeopleDespawn());
        Hears("RETURN_TO_PARENT");
    }
}

/// <summary>Goes to a free place and does there what people do at that place.</summary>
internal sealed class ErrandGraph : PeopleGraph
{
    public ErrandGraph(Spots spots)
    {
        var place = Variable<Spot?>("place", null);

        State("Choose", new TakeSpot(spots) { place = place }).Then("Walk");
        State("Walk", new WalkToSpot { place = place }).On("NAVIGATION_COMPLETED", "Stay").On("NAVIGATION_ERROR", "Leave");
        State("Stay", new StandAtSpot { place = place }).Then("Leave");
        State("Leave", new LeaveSpot(spots) { place = place }, new EndErrand());
    }
}
