using System.Numerics;
using Pax.Engine;

namespace Torvane.People.Fsm;

/// <summary>Starts a walk. At its end the graph receives "NAVIGATION_COMPLETED" or "NAVIGATION_ERROR".</summary>
public sealed class PeopleMoveToPoint : PeopleFsmBaseAction
{
    public Variable<Vector3> worldPoint = Vector3.Zero;

    /// <summary>Whether the person takes on <see cref="rotation"/> when he arrives.</summary>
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
/// Starts a client's walk to the object with this name. Once the walk has started, this action never finishes: the state must be left on
/// "NAVIGATION_COMPLETED" or "NAVIGATION_ERROR". If there is no such object, an error is logged and the action finishes.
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
