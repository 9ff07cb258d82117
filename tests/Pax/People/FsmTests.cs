using Pax.Engine;
using Torvane.FSM;

namespace Pax.Tests.People;

public sealed class FsmTests : SceneTest
{
    private readonly List<string> _seen = [];
    private readonly AsyncLoadedFsm _main;
    private int _built;

    public FsmTests()
    {
        World.Templates.Add("Fsm/Client_Queue", queue =>
        {
            _built++;
            var graph = new Graph();
            graph.Variable("PeopleId", 0);
            graph.State("Queue", new Note(_seen));
            queue.Add<AsyncLoadedFsm>(fsm => fsm.Graph = graph);
        });
        World.Templates.Add("Fsm/Client_Empty", _ => { });

        var main = new Graph();
        main.Variable("PeopleId", 0);
        main.Variable("zone", "RECEPTION");
        main.Hears("ERROR");
        main.State("Main", new Note(_seen)).On("ERROR", "Lost");
        main.State("Lost");
        _main = Scene.AddChild("client")
            .Add<AsyncLoadedFsm>(fsm =>
            {
                fsm.Graph = main;
                fsm.folderPath = "Fsm";
                fsm.prefix = "Client_";
            });
        _main.Initialize();
    }

    private IFsm SubMachine => (IFsm)_main.Children[0];

    /// <summary>Notes the name of its machine when its state is entered.</summary>
    private sealed class Note(List<string> seen) : StateAction
    {
        protected override void OnEnter() => seen.Add(Machine.Name);
    }

    [Fact]
    public void A_nested_state_machine_is_created_once_and_used_again_by_the_next_owner()
    {
        _main.Enable();
        _main.Tick(0.1f);
        Assert.Equal("Main", _main.FsmEnabled);
        _main.EnableSubFsm("Queue");
        _main.EnableSubFsm("Queue");
        _main.Tick(0.1f);
        Assert.Equal("Client_Queue", _main.FsmEnabled);

        _main.Disable();
        _main.Initialize();
        Assert.False(_main.Children[0].IsEnabled);
        _main.Enable();
        _main.EnableSubFsm("Queue");
        _main.Tick(0.1f);
        Assert.Equal(["client", "Client_Queue", "Client_Queue"], _seen);
        Assert.Equal(1, _built);
        Assert.Single(_main.Children);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_global_variable_reaches_nested_state_machines_created_later_and_is_reset_for_the_next_owner()
    {
        _main.SetGlobalInt("PeopleId", 7);
        _main.EnableSubFsm("Queue");
        Assert.Equal(7, SubMachine.GetInt("PeopleId"));

        // The next owner.
        _main.SetString("zone", "SHOP");
        _main.Initialize();
        Assert.Equal((0, "RECEPTION", 0), (_main.GetInt("PeopleId"), _main.GetString("zone"), SubMachine.GetInt("PeopleId")));
    }

    [Fact]
    public void A_missing_template_or_variable_of_a_state_machine_is_logged_with_its_name_and_the_machine_goes_on()
    {
        _main.Enable();
        _main.Tick(0.1f);
        _main.EnableSubFsm("Nowhere");
        Assert.Equal("Lost", _main.CurrentState);
        _main.EnableSubFsm("Empty");
        Assert.Equal(0, _main.GetInt("lost"));
        _main.SetString("PeopleId", "text for a number");
        Assert.Equal(4, Errors.Count);
        Assert.Contains("Fsm/Client_Nowhere", Errors[0]);
        Assert.Contains("Fsm/Client_Empty", Errors[1]);
        Assert.Equal("Fsm client has no variable named lost", Errors[2]);

        Errors.Clear();
        _main.EnableSubFsm("Queue");
        _main.SetGlobalInt("PeopleId", 7);
        _main.SetGlobalString("zone", "SHOP");
        Assert.Equal((7, "SHOP", 7), (_main.GetInt("PeopleId"), _main.GetString("zone"), SubMachine.GetInt("PeopleId")));
        Assert.Equal("Fsm Client_Queue has no variable named zone", Assert.Single(Errors));
    }
}
