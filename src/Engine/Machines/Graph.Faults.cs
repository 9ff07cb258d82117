namespace Pax.Engine;

public partial class Graph
{
    /// <summary>Every name that leads nowhere, in words for whoever wrote the graph.</summary>
    public IEnumerable<string> Faults() => [.. FaultsOfWays(), .. FaultsOfActions()];

    private IEnumerable<string> FaultsOfWays()
    {
        var sent = Parameters().Select(parameter => parameter.Value).OfType<GraphEvent>().Select(e => e.Name).ToHashSet();
        foreach (var (from, eventName, target) in Ways())
        {
            if (Find(target) is null) yield return $"{from} leads to {target} on {eventName}, and there is no such state";
            if (!_heard.Contains(eventName) && !sent.Contains(eventName))
                yield return $"{from} waits for {eventName}, and nobody sends it";
        }
        foreach (var name in _states.CountBy(state => state.Name).Where(name => name.Value > 1))
            yield return $"{name.Value} states are called {name.Key}";
        foreach (var state in _states)
            if (state.Next is { } next && Find(next) is null)
                yield return $"{state.Name} leads to {next} at its end, and there is no such state";
    }

    private IEnumerable<string> FaultsOfActions()
    {
        var answered = Ways().Select(way => way.Event).ToHashSet();
        foreach (var (user, value) in Parameters())
        {
            if (value is GraphEvent e && !answered.Contains(e.Name)) yield return $"{user} sends {e.Name}, and no state answers";
            if (value is Variable { Name: not "" } variable && !_variables.Contains(variable))
                yield return $"{user} uses the variable {variable.Name}, and the graph has none";
        }
    }

    private IEnumerable<(string From, string Event, string Target)> Ways() =>
        [.. _states.SelectMany(state => state.Ways.Select(way => (state.Name, way.Key, way.Value))),
            .. _fromAny.Select(way => ("Any state", way.Key, way.Value))];

    private IEnumerable<(string User, object Value)> Parameters() =>
        from state in _states
        from action in state.Actions
        from value in action.Parameters()
        select ($"{action} in {state.Name}", value);
}
