using Pax.Engine;

namespace Pax.Tests.People;

internal static class Driving
{
    /// <summary>
    /// Gives the person a new sub-machine that runs these actions. For each of the events it has a state of the same name, so that a test can see
    /// which event came; after the actions, it is in the state "done".
    /// </summary>
    public static PeopleFsm Drive(this PaxPeopleController person, string[] events, params StateAction[] actions)
    {
        var graph = new PaxPeopleGraph();
        graph.Hears(events);
        graph.State("Acts", actions).Then("done");
        foreach (var name in (string[])[.. events, "done"]) graph.State(name);
        foreach (var name in events) graph.FromAny(name, name);
        var machine = person.View!.Object.AddChild("Test").Add(new PeopleFsm { Graph = graph });
        ((PeopleFsm)person.Fsm!).Children.Insert(0, machine);
        machine.Initialize();
        machine.SetReferences(person);
        graph.PeopleId.Value = person.model.id;
        machine.Enable();
        machine.Tick(0);
        return machine;
    }
}
