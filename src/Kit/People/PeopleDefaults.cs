using Autofac;
using Pax.Engine;
using Torvane.People.Secondary;

namespace Torvane.People;

/// <summary>Registers default services for a game without its own classes for people. All people look alike.</summary>
/// <param name="viewTemplate">Name of the template of all people.</param>
/// <param name="container">The parent object of all people.</param>
public sealed class PeopleDefaultInstaller(string viewTemplate, SceneObject container) : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<PeopleControllerDefaultFactory>().As<IPeopleControllerFactory>().SingleInstance();
        builder.RegisterType<PeopleModelDefaultFactory>().As<IPeopleModelFactory>().SingleInstance();
        builder.RegisterType<PeopleStaticModelsDefaultService>().As<IPeopleStaticModelsService>().SingleInstance();
        builder.Register(_ => new PeopleViewsPoolDefaultService(viewTemplate, container))
            .As<IPeopleViewsPoolService>().SingleInstance();
    }
}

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

/// <summary>Finds the row of the people table for a kind of person.</summary>
public interface IPeopleStaticModelsService { PeopleStaticModel? FindPeopleStaticModel(string id); }

/// <summary>Returns a new row for every id, with the id also as its type. For games without a table of people.</summary>
public sealed class PeopleStaticModelsDefaultService : IPeopleStaticModelsService
{
    public PeopleStaticModel FindPeopleStaticModel(string id) => new() { id = id, type = id };
}
