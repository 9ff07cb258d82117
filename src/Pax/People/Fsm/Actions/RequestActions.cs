namespace Torvane.Pax.People;

public sealed class PeoplePlayRequestedAnimation : PeoplePlayAnimationBase
{
    protected override string? AnimationName => (Person.Requests.TargetRequest as PeopleAnimationRequest)?.stateName;
}

/// <summary>Tells whoever asked the person for something that it is done.</summary>
public sealed class PeopleCompleteRequest : PaxPeopleFsmBaseAction
{
    protected override void OnEnter()
    {
        Person.Requests.CompleteRequest();
        Finish();
    }
}
