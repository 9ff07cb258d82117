using System.Collections;
using System.Reflection;

namespace Pax.Engine;

/// <summary>
/// One thing that a state does. Its public fields are set where the graph is written; its services are filled before it runs.
/// </summary>
public abstract class StateAction
{
    private static readonly Dictionary<Type, FieldInfo[]> s_parameters = [];
    private bool _hasRoutines;

    public StateMachine Machine { get; internal set; } = null!;
    public World World => Machine.World;
    public bool IsFinished { get; internal set; }

    protected internal virtual void OnEnter() { }

    /// <summary>Each frame until it has finished.</summary>
    protected internal virtual void OnTick(float seconds) { }

    /// <summary>Whenever its state is left, finished or not. Whoever the machine belongs to may be half gone by then.</summary>
    protected internal virtual void OnExit() { }

    protected void Finish() => IsFinished = true;

    /// <summary>To its own graph, even while a machine below it is live. None is fine: then nobody wants to know.</summary>
    protected void SendEvent(GraphEvent? e)
    {
        if (e is not null) Machine.Receive(e.Name);
    }

    /// <summary>Something that it did over several frames has thrown. It counts as finished.</summary>
    protected virtual void OnFailed() => Finish();

    /// <summary>Runs an iterator over the coming frames; it stops when the state is left.</summary>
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

    /// <summary>The variables and events it was set up with.</summary>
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
