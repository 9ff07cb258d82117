using Autofac;
using Pax.Engine;
using Torvane.People.Secondary;

namespace Torvane.People;

/// <summary>Plain people who all look alike, where no game says otherwise: each walks a view made from the template.</summary>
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

public interface IPeopleStaticModelsService { PeopleStaticModel? FindPeopleStaticModel(string id); }

/// <summary>Every kind of person that is asked for exists.</summary>
public sealed class PeopleStaticModelsDefaultService : IPeopleStaticModelsService
{
    public PeopleStaticModel FindPeopleStaticModel(string id) => new() { id = id, type = id };
}
