using Pax.Engine;

namespace Torvane.Pax.People;

public sealed class CheckFsmBool : StateAction
{
    public Variable<bool> variable = false;
    public GraphEvent? trueEvent, falseEvent;

    protected override void OnEnter()
    {
        SendEvent(variable.Value ? trueEvent : falseEvent);
        Finish();
    }
}

public sealed class IsShelterClient : PaxPeopleFsmBaseAction
{
    public GraphEvent? yesEvent, noEvent;

    protected override void OnEnter()
    {
        SendEvent(Person is ClientController { ClientModel.ShelterPetID: not null } ? yesEvent : noEvent);
        Finish();
    }
}

public sealed class EmergencyHasRewardsToClaim : StateAction
{
    [Inject] private readonly EmergenciesSystem _emergencies = null!;

    public GraphEvent? YesEvent, NoEvent;

    protected override void OnEnter()
    {
        SendEvent(_emergencies.CurrentEmergency?.Model.AnyRewardAchieved == true ? YesEvent : NoEvent);
        Finish();
    }
}

/// <summary>Always sends the event NO, since this game has no intensive care.</summary>
public sealed class ClientShouldGoToICU : PaxPeopleFsmBaseAction
{
    protected override void OnEnter() => Tell(PeopleEvents.NO);
}
