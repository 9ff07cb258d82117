using Autofac;
using Pax.Engine;

namespace Torvane.Pax.People;

/// <summary>
/// Everybody's graphs lead somewhere, also those below a main one, which the game makes only when somebody needs them. Whoever
/// walks knows what to do when there is no way.
/// </summary>
internal sealed class PeopleGraphsCheck : IContentCheck
{
    public void Run(ContentReport report)
    {
        using var features = GameModule.BuildAll();
        foreach (var mind in features.Resolve<IEnumerable<PeopleMind>>())
        {
            Check(report, $"{mind.Type}", mind.Main());
            foreach (var (name, graph) in mind.Parts) Check(report, $"{mind.Type}/{name}", graph());
        }
    }

    private static void Check(ContentReport report, string place, Graph graph)
    {
        foreach (var fault in graph.Faults()) report.Fault(place, fault);
        foreach (var state in graph.States)
            if (graph.Answers(state, PeopleEvents.NAVIGATION_COMPLETED) && !graph.Answers(state, PeopleEvents.NAVIGATION_ERROR))
                report.Fault(place, $"{state.Name} waits for the end of a way, and has none when there is no way");
    }
}
