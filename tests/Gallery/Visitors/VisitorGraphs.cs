using Torvane.FSM;
using Torvane.People.Fsm;

namespace Pax.Gallery;

/// <summary>State graph of a visitor: he does some errands, each with an <see cref="ErrandGraph"/>, and then goes home.</summary>
internal sealed class VisitorGraph : PeopleGraph
{
    public VisitorGraph(Spots spots)
    {
        State("Arrive", new PeopleDo(person => ((AsyncLoadedFsm)person.Fsm!).EnableSubFsm("Errand")))
            .On("DONE", "Decide").On("NAVIGATION_ERROR", "Decide");
        State("Decide", new PeopleAsk(_ => spots.Random.Succeeds(0.8f), "STAY", "GO")).On("STAY", "Arrive").On("GO", "Go home");
        State("Go home", new PeopleMoveToPoint { worldPoint = spots.BusStop })
            .On("NAVIGATION_COMPLETED", "Gone").On("NAVIGATION_ERROR", "Gone");
        State("Gone", new PeopleDespawn());
        Hears("DONE", "STAY", "GO");
    }
}

/// <summary>State graph of one errand: a visitor walks to a free place, plays its animation for some seconds, and leaves the place free.</summary>
internal sealed class ErrandGraph : PeopleGraph
{
    public ErrandGraph(Spots spots)
    {
        var place = default(Spot);
        State("Walk", new PeopleDo(person =>
        {
            place = spots.Take();
            person.Navigation?.MoveTo(place.Position, place.Rotation);
        }, atExit: () => spots.Free(place))).On("NAVIGATION_COMPLETED", "Stay");
        State("Stay", new PeopleDo(person =>
        {
            spots.Keep(place);
            person.Navigation?.Teleport(place.Position, place.Rotation);
            person.Animation?.PlayAnimation(place.Animation);
        }, atExit: () => spots.Free(place)), new PeopleWait(4, 12)).Then("Out with DONE");
        ReturnsToParentOn("DONE", "NAVIGATION_ERROR");
    }
}
