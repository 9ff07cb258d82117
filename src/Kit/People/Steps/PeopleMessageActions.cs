using Pax.Engine;

namespace Torvane.People.Fsm;

/// <summary>Tells whichever of the person's machines is live.</summary>
public sealed class PeopleSendEvent : PeopleFsmBaseAction
{
    public Variable<string> eventName = "";

    protected override void OnEnterInternal()
    {
        Person.SendEvent(eventName.Value);
        Finish();
    }
}

/// <summary>Notes a text in the person's main machine.</summary>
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

/// <summary>The person leaves for good.</summary>
public sealed class PeopleDespawn : PeopleFsmBaseAction
{
    protected override void OnEnterInternal()
    {
        peopleSystem.Despawn(Person.model.id);
        Finish();
    }
}
