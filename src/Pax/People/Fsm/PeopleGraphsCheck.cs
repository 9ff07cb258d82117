using Autofac;
using Pax.Engine;

namespace Torvane.Pax.People;

/// <summary>
/// Reports mistakes in the state graphs of all people, including those of sub-machines: events that lead nowhere, and states that wait for the
/// end of a walk but don't handle its failure.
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
                report.Fault(place, $"the state \"{state.Name}\" handles {PeopleEvents.NAVIGATION_COMPLETED}, "
                    + $"so it must also handle {PeopleEvents.NAVIGATION_ERROR}");
    }
}
