using Autofac;

namespace Torvane.Core.Tutorial;

/// <summary>Registers the tutorials of a scene, each under the name "tutorial_" followed by its id.</summary>
public sealed class DITutorialControllersInstaller(params TutorialController[] tutorials) : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        foreach (var tutorial in tutorials)
            builder.RegisterInstance(tutorial).Named<TutorialController>(tutorial.progressId).ExternallyOwned();
    }
}
