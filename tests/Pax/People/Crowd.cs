using System.Numerics;
using Autofac;
using Pax.Engine;
using Torvane.FSM;
using Torvane.People.Primary;
using Torvane.People.Secondary;
using Torvane.Walk;

namespace Pax.Tests.People;

/// <summary>A world with a square of 100 by 100 metres and simple people on it, who all have the same state graph.</summary>
public sealed class Crowd : IDisposable
{
    public Crowd(Func<Graph>? graph = null, Action<SceneObject>? addToView = null, Func<PeopleModel, PeopleController>? person = null)
    {
        World.Log.Line += (level, text) => { if (level == LogLevel.Error) Errors.Add(text); };
        World.Scenes.Add("Square", scene => scene.AddChild("Ground").Add(new Ground(100, 100)));
        Scene = World.Scenes.Load("Square")!;
        World.Templates.Add("People/Person", person =>
        {
            person.Add<Fsm>(fsm => fsm.Graph = graph?.Invoke() ?? new PeopleGraph());
            person.Add<PeopleDefaultView>();
            addToView?.Invoke(person);
        });
        Services = Scene.Services = Services.Build(World, builder =>
        {
            builder.RegisterModule<PeopleModuleInstaller>();
            builder.RegisterModule(new PeopleDefaultInstaller("People/Person", Scene.AddChild("People")));
            if (person is not null)
                builder.Register(services => new Factory(services.Resolve<Services>(), person)).As<IPeopleControllerFactory>();
        });
        People = Services.Resolve<IPeopleSystem>();
        Walk = Services.Resolve<UnitWalkSystem>();
        People.Initialize();
    }

    public World World { get; } = new();
    public SceneObject Scene { get; }
    public Services Services { get; }
    public IPeopleSystem People { get; }
    public UnitWalkSystem Walk { get; }
    public List<string> Errors { get; } = [];

    private sealed class Factory(Services services, Func<PeopleModel, PeopleController> create) : IPeopleControllerFactory
    {
        public PeopleController CreateController(PeopleModel model)
        {
            var person = create(model);
            services.Fill(person);
            return person;
        }
    }

    public PeopleController Add(Vector3 place = default)
    {
        var person = People.Spawn(People.GenerateUniqueId(), "CLIENT")!;
        person.SpawnInWorld();
        if (person.BaseView is { } view) view.Position = place;
        return person;
    }

    public void Step(float seconds)
    {
        World.Step(seconds);
        Walk.ProcessEvents();
        Walk.StartJob(seconds);
        People.Tick(seconds);
    }

    /// <summary>Plays this time in frames of 0.05 seconds.</summary>
    public void Play(float seconds)
    {
        for (var secondsLeft = seconds; secondsLeft > 0.0001f; secondsLeft -= 0.05f) Step(Math.Min(secondsLeft, 0.05f));
    }

    public void Dispose()
    {
        Services.Dispose();
        World.Dispose();
    }
}
