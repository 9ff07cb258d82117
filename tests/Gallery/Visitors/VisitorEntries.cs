using Autofac;
using Pax.Engine;
using Torvane.FSM;
using Torvane.Pax.Game.City;

namespace Pax.Gallery;

/// <summary>Entries with many people who walk through the practice, without a game. <see cref="Visitors"/> lists the keys that affect them.</summary>
[Entries]
public static class VisitorEntries
{
    public static readonly Dictionary<string, Action<World>> All = new()
    {
        ["visitors"] = world => Show(world, 300, 1),
        ["visitors-near"] = world => Show(world, 120, 0.51f),
    };

    internal static void Show(World world, int count, float distance)
    {
        CityEntries.ShowCity(world, distance, zone => zone.Show(ZoneState.Built, 2));
        var spots = new Spots(world.Random);
        var looks = 0;
        world.Templates.Add("Visitors/Errand", errand => errand.Add<AsyncLoadedFsm>(fsm => fsm.Graph = new ErrandGraph(spots)));
        world.Templates.Add("Visitors/Visitor", visitor =>
        {
            visitor.Add<AsyncLoadedFsm>(fsm =>
            {
                fsm.Graph = new VisitorGraph(spots);
                fsm.folderPath = "Visitors";
            });
            visitor.Add(new Figure(People.Of(looks % 7 == 0 ? Role.Lawyer : Role.Client, looks)) { AnimationHeadStart = looks++ * 0.37f });
            visitor.Add<PeopleDefaultView>();
        });
        world.Scenes.Load("Visitors", scene =>
        {
            scene.Services = Services.Build(world, builder =>
            {
                builder.RegisterModule<PeopleModuleInstaller>();
                builder.RegisterModule(new PeopleDefaultInstaller("Visitors/Visitor", scene.AddChild("People")));
            });
            scene.Add<Visitors>(visitors =>
            {
                visitors.Entrance = spots.BusStop;
                visitors.Most = count;
            });
        });
    }
}
