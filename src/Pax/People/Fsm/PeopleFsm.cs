using System.Collections;
using Pax.Engine;
using Torvane.FSM;

namespace Torvane.Pax.People;

/// <summary>The state machine of the game's people. It tells its actions which person they act on.</summary>
public sealed class PeopleFsm : AsyncLoadedFsm
{
    public override void SetReferences(object controller)
    {
        base.SetReferences(controller);
        foreach (var state in Graph.States)
            foreach (var action in state.Actions)
                if (action is PaxPeopleFsmBaseAction personAction) personAction.Person = (PaxPeopleController)controller;
    }
}

/// <summary>Base class for what the game's people do in a state of their state machine.</summary>
public abstract class PaxPeopleFsmBaseAction : StateAction
{
    public PaxPeopleController Person { get; internal set; } = null!;

    /// <summary>
    /// Whether the person was just restored from a save, and continues where he was then. Kept in the main machine's variables, so that all
    /// sub-machines share it.
    /// </summary>
    protected bool IsFromSave
    {
        get => Person.Fsm?.GetBool(PaxPeopleGraph.FromSave) == true;
        set => Person.Fsm?.SetBool(PaxPeopleGraph.FromSave, value);
    }

    /// <summary>Starts a coroutine, which is stopped when the state is left.</summary>
    public Routine RunRoutine(IEnumerator routine) => StartRoutine(routine);

    /// <summary>Sends an event to the person: the innermost sub-machine that is switched on gets it, which may not be this action's own.</summary>
    protected void Tell(string eventName) => Person.SendEvent(eventName);

    protected override void OnFailed()
    {
        base.OnFailed();
        Tell(PeopleEvents.ERROR);
    }

    protected void Fail(string reason)
    {
        World.Log.Warning($"{this}: {reason}");
        Tell(PeopleEvents.ERROR);
    }
}

/// <summary>Switches on the sub-machine of this name, which drives the person until it ends.</summary>
public sealed class PeopleGoToSubState(string subState) : PaxPeopleFsmBaseAction
{
    protected override void OnEnter()
    {
        ((AsyncLoadedFsm)Machine).EnableSubFsm(subState);
        Finish();
    }
}
