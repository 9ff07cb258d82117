using System.Reflection;
using Autofac;
using Module = Autofac.Module;

namespace Torvane.Pax.Game;

/// <summary>Registers the services of a feature, and what else it adds to the game. The game finds all derived classes by reflection.</summary>
public abstract class GameModule : Module
{
    internal static IEnumerable<GameModule> FindAll() => Assembly.GetExecutingAssembly().GetTypes()
        .Where(type => type.IsSubclassOf(typeof(GameModule)) && !type.IsAbstract)
        .OrderBy(type => type.FullName, StringComparer.Ordinal)
        .Select(type => (GameModule)Activator.CreateInstance(type)!);

    /// <summary>Creates a container with the registrations of all features, for content checks that run without a game.</summary>
    internal static IContainer BuildAll()
    {
        var builder = new ContainerBuilder();
        foreach (var module in FindAll()) builder.RegisterModule(module);
        return builder.Build();
    }
}
