using Pax.Engine;
using Torvane.FSM;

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
}
