using System.Collections;
using Pax.Engine;
using Torvane.FSM;

namespace Torvane.Pax.People;

/// <summary>The machine of somebody of the practice. Everything it does knows whose it is.</summary>
public sealed class PeopleFsm : AsyncLoadedFsm
{
    public override void SetReferences(object controller)
    {
        base.SetReferences(controller);
        foreach (var state in Graph.States)
            foreach (var action in state.Actions)
                if (action is PaxPeopleFsmBaseAction known) known.Person = (PaxPeopleController)controller;
    }
}

/// <summary>Something that a state does with the person whose machine it is.</summary>
public abstract class PaxPeopleFsmBaseAction : StateAction
{
    public PaxPeopleController Person { get; internal set; } = null!;

    /// <summary>The person goes on where a save found them. It is noted in the main machine, for all below it.</summary>
    protected bool IsFromSave
    {
        get => Person.Fsm?.GetBool(PaxPeopleGraph.FromSave) == true;
        set => Person.Fsm?.SetBool(PaxPeopleGraph.FromSave, value);
    }

    /// <summary>Steps over several frames; they end with the state.</summary>
    public Routine RunRoutine(IEnumerator routine) => StartRoutine(routine);

    /// <summary>Sends an event to the person's innermost machine that is live, as anybody else would.</summary>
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

/// <summary>Hands over to the machine of that name; it knows the person, and what is noted of them.</summary>
public sealed class PeopleGoToSubState(string subState) : PaxPeopleFsmBaseAction
{
    protected override void OnEnter()
    {
        ((AsyncLoadedFsm)Machine).EnableSubFsm(subState);
        Finish();
    }
}
