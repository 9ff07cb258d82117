using Pax.Engine;

namespace Torvane.People.Fsm;

/// <summary>Sends an event to the person, whose innermost active state machine receives it.</summary>
public sealed class PeopleSendEvent : PeopleFsmBaseAction
{
    public Variable<string> eventName = "";

    protected override void OnEnterInternal()
    {
        Person.SendEvent(eventName.Value);
        Finish();
    }
}

/// <summary>Sets a text variable of the person's main state machine.</summary>
public sealed class PeopleSendStringData : PeopleFsmBaseAction
{
    public Variable<string> variableName = "";
    public Variable<string> variableValue = "";

    protected override void OnEnterInternal()
    {
        Person.Fsm?.SetString(variableName.Value, variableValue.Value);
        Finish();
    }
}

public sealed class PeopleDespawn : PeopleFsmBaseAction
{
    protected override void OnEnterInternal()
    {
        peopleSystem.Despawn(Person.model.id);
        Finish();
    }
}
