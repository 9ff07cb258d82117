using System.Collections;
using System.Reflection;

namespace Pax.Engine;

/// <summary>
/// Base class of the actions that a <see cref="State"/> runs, such as walking to a place. Public fields are the parameters, which the graph
/// sets. The game has to fill [Inject] members before the machine starts.
/// </summary>
public abstract class StateAction
{
    private static readonly Dictionary<Type, FieldInfo[]> s_parameters = [];
    private bool _hasRoutines;

    public StateMachine Machine { get; internal set; } = null!;
    public World World => Machine.World;
    public bool IsFinished { get; internal set; }

    protected internal virtual void OnEnter() { }

    /// <summary>Called at each tick of the machine until the action has finished.</summary>
    protected internal virtual void OnTick(float seconds) { }

    /// <summary>Called when the state is left, also if the action hasn't finished. The machine's object may already be partly destroyed.</summary>
    protected internal virtual void OnExit() { }

    /// <summary>
    /// Marks this action as finished. Once all actions of a state have finished, the machine goes on to the state that <see cref="State.Then"/>
    /// names.
    /// </summary>
    protected void Finish() => IsFinished = true;

    /// <summary>Sends an event to this action's own graph, even while a machine below it runs. Null sends nothing.</summary>
    protected void SendEvent(GraphEvent? e)
    {
        if (e is not null) Machine.Receive(e.Name);
    }

    /// <summary>Called after a routine of this action has thrown. Finishes the action, so that the machine goes on.</summary>
    protected virtual void OnFailed() => Finish();

    /// <summary>Runs an iterator over the next frames, as <see cref="Routine"/>. It stops when the state is left.</summary>
    protected Routine StartRoutine(IEnumerator steps)
    {
        _hasRoutines = true;
        return World.Routines.Start(steps, this, OnFailed);
    }

    internal void StopRoutines()
    {
        if (!_hasRoutines) return;
        _hasRoutines = false;
        World.Routines.StopAll(this);
    }

    /// <summary>All variables and events in the public fields of this action.</summary>
    internal IEnumerable<object> Parameters() => ParametersOf(GetType()).Select(field => field.GetValue(this)).OfType<object>();

    public override string ToString() => GetType().Name;

    private static FieldInfo[] ParametersOf(Type type)
    {
        lock (s_parameters)
        {
            if (s_parameters.TryGetValue(type, out var known)) return known;
            var fields = type.GetFields(BindingFlags.Instance | BindingFlags.Public)
                .Where(field => field.FieldType == typeof(GraphEvent) || field.FieldType.IsAssignableTo(typeof(Variable)));
            return s_parameters[type] = [.. fields];
        }
    }
}
