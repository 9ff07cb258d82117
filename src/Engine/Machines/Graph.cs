namespace Pax.Engine;

/// <summary>
/// What a state machine goes through: states with their actions, and the events that lead from one to another. The first
/// state is the start. Each machine gets a graph of its own, since actions and variables remember things.
/// </summary>
public partial class Graph
{
    private readonly List<State> _states = [];
    private readonly List<Variable> _variables = [];
    private readonly Dictionary<string, string> _fromAny = [];
    private readonly HashSet<string> _heard = [];

    public IReadOnlyList<State> States => _states;

    public State State(string name, params StateAction[] actions)
    {
        var state = new State(name, actions);
        _states.Add(state);
        return state;
    }

    /// <summary>Leads to a state from wherever the machine is, unless the state it is in knows another way.</summary>
    public void FromAny(string eventName, string state) => _fromAny.Add(eventName, state);

    public Variable<T> Variable<T>(string name, T value)
    {
        var variable = new Variable<T>(name, value);
        _variables.Add(variable);
        return variable;
    }

    /// <summary>Events that come from outside; those of the graph's own actions are known without.</summary>
    public void Hears(params IEnumerable<string> events) => _heard.UnionWith(events);

    public Variable<T>? Find<T>(string name)
    {
        foreach (var variable in _variables)
            if (variable is Variable<T> found && found.Name == name) return found;
        return null;
    }

    /// <summary>Whether an event leads anywhere from that state.</summary>
    public bool Answers(State state, string eventName) => TargetOf(state, eventName) is not null;

    /// <summary>What another graph has under the same names.</summary>
    public void TakeVariables(Graph other)
    {
        foreach (var variable in _variables) variable.TakeFrom(other);
    }

    internal void ResetVariables()
    {
        foreach (var variable in _variables) variable.Reset();
    }

    internal State? Find(string state)
    {
        foreach (var known in _states)
            if (known.Name == state) return known;
        return null;
    }

    /// <summary>Where an event leads from a state; none when it leads nowhere.</summary>
    internal State? TargetOf(State from, string eventName) =>
        from.Ways.TryGetValue(eventName, out var target) || _fromAny.TryGetValue(eventName, out target) ? Find(target) : null;
}

/// <summary>What a machine does until an event, or the end of all that it does, leads it on.</summary>
public sealed class State(string name, StateAction[] actions)
{
    private readonly Dictionary<string, string> _ways = [];

    public string Name => name;
    public StateAction[] Actions => actions;
    internal IReadOnlyDictionary<string, string> Ways => _ways;
    internal string? Next { get; private set; }
    internal bool IsFinished => Array.TrueForAll(actions, action => action.IsFinished);

    public State On(string eventName, string state)
    {
        _ways.Add(eventName, state);
        return this;
    }

    /// <summary>Where to go once every action has finished.</summary>
    public State Then(string state)
    {
        Next = state;
        return this;
    }
}
