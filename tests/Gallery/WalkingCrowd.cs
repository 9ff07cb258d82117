using System.Numerics;
using Autofac;
using Pax.Engine;
using Torvane.FSM;
using Torvane.People;
using Torvane.People.Fsm;
using Torvane.People.Primary;
using Torvane.Walk;

namespace Pax.Gallery;

/// <summary>A wide square full of people who walk to and fro, each driven by a machine of their own.</summary>
internal sealed class WalkingCrowd : IDisposable
{
    private const float Side = 100;

    private readonly World _world = new();
    private readonly IPeopleSystem _people;
    private readonly UnitWalkSystem _walk;

    public WalkingCrowd(int count)
    {
        _world.Scenes.Add("Square", scene => scene.Add(new Ground(Side, Side)));
        _world.Templates.Add("Walker", walker =>
        {
            walker.Add<Fsm>(fsm => fsm.Graph = new Graph());
            walker.Add<PeopleDefaultView>();
        });
        var square = _world.Scenes.Load("Square")!;
        square.Services = Services.Build(_world, builder =>
        {
            builder.RegisterModule<PeopleModuleInstaller>();
            builder.RegisterModule(new PeopleDefaultInstaller("Walker", square));
        });
        (_people, _walk) = (square.Services.Resolve<IPeopleSystem>(), square.Services.Resolve<UnitWalkSystem>());
        for (var i = 0; i < count; i++) Invite();
    }

    private sealed class Graph : PeopleGraph
    {
        public Graph()
        {
            var point = Variable("point", Vector3.Zero);
            State("Choose", new ChoosePoint { point = point }).Then("Walk");
            State("Walk", new PeopleMoveToPoint { worldPoint = point }).On("NAVIGATION_COMPLETED", "Choose").On("NAVIGATION_ERROR", "Choose");
        }
    }

    private sealed class ChoosePoint : StateAction
    {
        public required Variable<Vector3> point;

        protected override void OnEnter()
        {
            point.Value = Somewhere(World);
            Finish();
        }
    }

    public void Step(float seconds = 1 / 60f)
    {
        _world.Step(seconds);
        _walk.ProcessEvents();
        _walk.StartJob(seconds);
        _people.Tick(seconds);
    }

    public void Dispose() => _world.Dispose();

    private static Vector3 Somewhere(World world) => new(world.Random.Float(0, Side), 0, world.Random.Float(0, Side));

    private void Invite()
    {
        var person = _people.Spawn(_people.GenerateUniqueId(), "CLIENT")!;
        person.SpawnInWorld();
        person.BaseView!.Position = Somewhere(_world);
    }
}
