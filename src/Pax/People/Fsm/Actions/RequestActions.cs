namespace Torvane.Pax.People;

/// <summary>Plays the animation that another person has requested from this one.</summary>
public sealed class PeoplePlayRequestedAnimation : PeoplePlayAnimationBase
{
    protected override string? AnimationName => (Person.Requests.TargetRequest as PeopleAnimationRequest)?.stateName;
}

/// <summary>Completes the request that another person has sent to this one. Both people get the event REQUEST_COMPLETED.</summary>
public sealed class PeopleCompleteRequest : PaxPeopleFsmBaseAction
{
    protected override void OnEnter()
    {
        Person.Requests.CompleteRequest();
        Finish();
    }
}
