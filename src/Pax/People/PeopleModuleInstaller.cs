using Autofac;
using Pax.Engine;
using Torvane.People.Primary;
using Torvane.People.Secondary;
using Torvane.Walk;

namespace Torvane.People;

/// <summary>Where people, their looks and their kinds come from is up to the game.</summary>
public sealed class PeopleModuleInstaller : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<PeopleSystem>().As<IPeopleSystem>().SingleInstance();
        builder.RegisterType<UnitWalkCache>().SingleInstance();
        builder.RegisterType<UnitWalkSystem>().SingleInstance();
    }
}

/// <summary>Makes plain people.</summary>
public sealed class PeopleControllerDefaultFactory(Services services) : IPeopleControllerFactory
{
    public PeopleController CreateController(PeopleModel model)
    {
        var person = new PeopleController(model);
        services.Fill(person);
        return person;
    }
}

public sealed class PeopleModelDefaultFactory(IPeopleStaticModelsService staticModelsService) : IPeopleModelFactory
{
    public PeopleModel CreateModel(int id, string templateId) => new(id, staticModelsService.FindPeopleStaticModel(templateId));
}
