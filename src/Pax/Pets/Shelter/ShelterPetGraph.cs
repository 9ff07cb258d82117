using static Torvane.Pax.People.PeopleEvents;

namespace Torvane.Pax.Pets;

/// <summary>At home it sleeps and strolls; when it is sent to an area, it has a place there until it is served.</summary>
public sealed class ShelterPetGraph : PaxPeopleGraph
{
    public ShelterPetGraph()
    {
        State("Begin");
        FromAny(LOAD, "Begin");
    }
}
