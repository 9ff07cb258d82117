namespace Torvane.People.Fsm;

/// <summary>This machine is over, and the one above goes on with the event.</summary>
public sealed class PeopleHandBack(string eventToSend) : PeopleFsmBaseAction
{
    protected override void OnEnterInternal()
    {
        Machine.Disable();
        Person.SendEvent(eventToSend);
    }
}
