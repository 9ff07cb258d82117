using Pax.Engine;

namespace Torvane.Pax.People;

public sealed class PeoplePlayRandomAnimation(params string[] animationNames) : PeoplePlayAnimationBase
{
    protected override string AnimationName => World.Random.Pick(animationNames);
}

/// <summary>What somebody does at their place while the work there goes on. Most places have nothing of the kind.</summary>
public sealed class MiradorPlayProcessAnimation : PeoplePlayAnimationBase
{
    protected override string? AnimationName => Person.Slot.ProcessAnimation;
}

/// <summary>The same for the client of whoever works in an office.</summary>
public sealed class MiradorForceClientPlayProcessAnimation : PaxPeopleFsmBaseAction
{
    protected override void OnEnter()
    {
        var client = (Person.AssociatedZone.AssociatedZone as OfficeRoomController)?.Client;
        if (client?.Slot.ProcessAnimation is { } animation) client.Animation?.PlayAnimation(animation);
        Finish();
    }
}

/// <summary>What stands in the person's zone joins in.</summary>
public sealed class MiradorPlayLinkedPointAnimations : PaxPeopleFsmBaseAction
{
    public Variable<string> animationName = "";

    protected override void OnEnter()
    {
        var room = (Person.AssociatedZone.AssociatedZone as PaxZoneController)?.View;
        room?.PlayLinkedAnimators(animationName.Value, fromStart: true);
        Finish();
    }
}

/// <summary>Only what is seen of somebody: their machine goes on.</summary>
public sealed class SetViewVisibility(bool value) : PaxPeopleFsmBaseAction
{
    protected override void OnEnter()
    {
        if (value) Person.View?.Show();
        else Person.View?.Hide();
        Finish();
    }
}
