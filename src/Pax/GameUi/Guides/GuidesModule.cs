using Autofac;
using Pax.Engine;
using Torvane.UI;

namespace Torvane.Pax.GameUi;

/// <summary>Scripts, speech and the guides that use them.</summary>
public sealed class GuidesModule : GameModule
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterModule<TxtCommandsInstaller>();
        builder.RegisterModule<DialogInstaller>();
        builder.RegisterType<Guides>().As<ITutorialControllerRepository>().SingleInstance();
        builder.RegisterType<TutorialProgressService>().As<ITutorialProgressService>().SingleInstance();
        builder.RegisterType<TutorialsSystem>().As<ITutorialsSystem>().SingleInstance();
        builder.JoinGame<ITutorialsSystem>(s => s.Initialize(), dispose: s => s.Dispose());
        builder.JoinSave<ITutorialProgressService>("tutorials",
            (s, root) => root.tutorials = s.GeneratePersistentData(), (s, root) => s.LoadPersistentData(root.tutorials));
    }
}

/// <summary>All guides in the order in which they are tried: conditions here, what is said and pointed at in content/scripts.</summary>
public sealed class Guides(World world, IEnumerable<Guide> guides) : ITutorialControllerRepository
{
    public const string Folder = "scripts";

    public IReadOnlyList<TutorialController> GetTutorialControllers() => [.. guides
        .OrderBy(guide => guide.Id)
        .Select(guide => new TutorialController(
            guide.Id.ToString(), world.Content.ReadText($"{Folder}/{guide.Id}.txt") ?? "", guide.Conditions))];
}

/// <summary>A guide joins the game with its conditions.</summary>
public sealed record Guide(eTutorial Id, TutorialConditions Conditions);

/// <summary>In the order in which they are tried. Their names are saved.</summary>
public enum eTutorial
{
    INTRO, ASSIGN_VETERINARY, UPGRADE_OFFICE, RESCUE, NEEDS, NEEDS_DELIVERY, NEEDS_GIVE, ADOPTION, CONSUMABLES, RESOURCES,
    TOKENS, TRAINING,
}
