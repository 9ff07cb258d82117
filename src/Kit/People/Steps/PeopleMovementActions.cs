using System.Numerics;
using Pax.Engine;

namespace Torvane.People.Fsm;

/// <summary>Sets off; the graph waits for "NAVIGATION_COMPLETED" or "NAVIGATION_ERROR".</summary>
public sealed class PeopleMoveToPoint : PeopleFsmBaseAction
{
    public Variable<Vector3> worldPoint = Vector3.Zero;

    /// <summary>Whether the person turns to <see cref="rotation"/> at the end.</summary>
    public Variable<bool> hasToLook = false;
    public Variable<Quaternion> rotation = Quaternion.Identity;
    public Variable<bool> hasToChangeSpeed = false;
    public Variable<float> speed = 0;

    protected override void OnEnterInternal()
    {
        if (hasToChangeSpeed.Value && Person.BaseView is { } view) view.Speed = speed.Value;
        Person.Navigation?.MoveTo(worldPoint.Value, hasToLook.Value ? rotation.Value : null);
        Finish();
    }
}

/// <summary>
/// Sends a client to whatever in the city has that name. The graph waits for "NAVIGATION_COMPLETED"; with nothing there it goes on at once.
/// </summary>
public sealed class WalkToGameObject : ClientFsmBaseAction
{
    public Variable<string> targetName = "";

    protected override void OnEnter()
    {
        if (World.Scenes.FindObject(targetName.Value) is { } target) Person.Navigation?.MoveTo(target.Position);
        else
        {
            World.Log.Error($"No target found with name:{targetName.Value}. Aborting.");
            Finish();
        }
    }
}

public sealed class PeopleRotate : PeopleFsmBaseAction
{
    public Variable<Quaternion> rotation = Quaternion.Identity;

    protected override void OnEnterInternal()
    {
        Person.Navigation?.Look(rotation.Value);
        Finish();
    }
}

public sealed class PeopleStopMoving : PeopleFsmBaseAction
{
    protected override void OnEnterInternal()
    {
        Person.Navigation?.Stop();
        Finish();
    }
}
