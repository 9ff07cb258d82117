using Pax.Engine;
using Torvane.People.Primary;

namespace Torvane.People.Fsm;

/// <summary>Something that a state does with the person whose machine it is.</summary>
public abstract class PeopleFsmBaseAction : StateAction
{
    [Inject] protected IPeopleSystem peopleSystem { get; private set; } = null!;

    /// <summary>Whom it is about; without it, the "PeopleId" of the main machine.</summary>
    public Variable<int>? peopleId;

    /// <summary>Looked up each time the state is entered.</summary>
    protected PeopleController Person { get; private set; } = null!;

    protected abstract void OnEnterInternal();

    protected sealed override void OnEnter()
    {
        var id = (peopleId ?? MainMachine.Graph.Find<int>(PeopleGraph.PEOPLE_ID))?.Value ?? 0;
        if (peopleSystem.Find(id) is { } person)
        {
            Person = person;
            OnEnterInternal();
            return;
        }
        World.Log.Error($"Unable to find people with id {id}. Action {this} wont execute.");
        Finish();
    }

    private StateMachine MainMachine
    {
        get
        {
            var machine = Machine;
            while (machine.Parent is { } above) machine = above;
            return machine;
        }
    }
}
