using Pax.Engine;
using Torvane.FSM;
using Torvane.People.Fsm;

namespace Torvane.People;

/// <summary>Base class for the state graphs of people. It holds the person's id and accepts the events that end a walk.</summary>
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
    /// Makes each of these events end this state machine and continue in the machine above it. Call this after adding all other states,
    /// since it adds states as well and a machine starts in its first one.
    /// </summary>
    protected void ReturnsToParentOn(params IEnumerable<string> events)
    {
        var eventNames = events.ToList();
        Hears(eventNames);
        foreach (var eventName in eventNames)
        {
            State($"Out with {eventName}", new PeopleEndMachineAndTellParent(eventName));
            FromAny(eventName, $"Out with {eventName}");
        }
    }
}
