using Pax.Engine;
using Torvane.FSM;
using Torvane.People.Fsm;

namespace Torvane.People;

/// <summary>A graph that drives a person: it knows whom, and what people are told.</summary>
public class PeopleGraph : Graph
{
    public const string PEOPLE_ID = "PeopleId";

    public PeopleGraph()
    {
        PeopleId = Variable(PEOPLE_ID, 0);
        Hears(PeopleNavigationSubController.NAVIGATION_COMPLETED_EVENT, PeopleNavigationSubController.NAVIGATION_ERROR_EVENT,
            AsyncLoadedFsm.ERROR_EVENT);
    }

    public Variable<int> PeopleId { get; }

    /// <summary>
    /// For a machine below another one: each of these events ends it, and the one above goes on with the event. Call it last, for a
    /// machine begins in the state that was added first.
    /// </summary>
    protected void HandsBack(params IEnumerable<string> events)
    {
        var ways = events.ToList();
        Hears(ways);
        foreach (var way in ways)
        {
            State($"Out with {way}", new PeopleHandBack(way));
            FromAny(way, $"Out with {way}");
        }
    }
}
