using System.Numerics;

namespace Torvane.Modules.People.Runtime.Secondary;

/// <summary>Hears how far a person is on its way. Few want to hear all of it.</summary>
public interface IPeopleNavigationEventsListener
{
    void OnTargetPointReached(PeopleController person) { }
    void OnPathNodeReached(PeopleController person, Vector3 directionNextNode) { }
    void OnLookDirectionReached(PeopleController person) { }
    void OnNavigationError(string errorMessage) { }
}
