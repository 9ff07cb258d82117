namespace Torvane.People.Fsm;

/// <summary>Switches off this sub-machine and sends the event to the machine above, which takes over.</summary>
public sealed class PeopleEndMachineAndTellParent(string eventToSend) : PeopleFsmBaseAction
{
    protected override void OnEnterInternal()
    {
        Machine.Disable();
        Person.SendEvent(eventToSend);
    }
}
