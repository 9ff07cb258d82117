namespace Torvane.Pax.People;

/// <summary>Plays the animation that somebody else has requested from the person.</summary>
public sealed class PeoplePlayRequestedAnimation : PeoplePlayAnimationBase
{
    protected override string? AnimationName => (Person.Requests.TargetRequest as PeopleAnimationRequest)?.stateName;
}

/// <summary>Completes the request that somebody else has sent to the person. Both of them get the event REQUEST_COMPLETED.</summary>
public sealed class PeopleCompleteRequest : PaxPeopleFsmBaseAction
{
    protected override void OnEnter()
    {
        Person.Requests.CompleteRequest();
        Finish();
    }
}
