using Autofac;

namespace Torvane.Core.Tutorial;

/// <summary>The guides of a scene, each known as its progress is: "tutorial_" and its id.</summary>
public sealed class DITutorialControllersInstaller(params TutorialController[] tutorials) : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        foreach (var tutorial in tutorials)
            builder.RegisterInstance(tutorial).Named<TutorialController>(tutorial.progressId).ExternallyOwned();
    }
}
