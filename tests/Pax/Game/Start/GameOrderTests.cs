using System.Reflection;
using Autofac;

namespace Pax.Tests.Game.Start;

public sealed class GameOrderTests
{
    /// <summary>A system that is missing in a list would never be called, and a name without such a method would mislead readers.</summary>
    [Fact]
    public void Each_list_in_GameOrder_names_exactly_the_systems_that_have_the_method_of_the_list()
    {
        using var practice = new Practice();
        var sleeping = new ContainerBuilder();
        sleeping.RegisterModule<DoctorEventsModuleInstaller>();
        EmergenciesModule.JoinEmergencies(sleeping);
        using var asleep = sleeping.Build();

        var systems = All<SystemPart>();
        var records = All<SavePart>();
        var mistakes = new List<string>();
        Compare("Initialize", GameOrder.Initialize, systems.Where(part => part.Initializes).Select(part => part.Name));
        Compare("Start or StartInPlay", [.. GameOrder.Start, .. GameOrder.StartInPlay],
            systems.Where(part => part.Starts).Select(part => part.Name));
        Compare("Step", GameOrder.Step, systems.Where(part => part.Ticks).Select(part => part.Name));
        Compare("EndWithCity or EndAfterCity", [.. GameOrder.EndWithCity, .. GameOrder.EndAfterCity],
            systems.Where(part => part.Disposes).Select(part => part.Name));
        Compare("Gather", GameOrder.Gather, records.Where(part => part.Save is not null).Select(part => part.Record));
        Compare("Apply", GameOrder.Apply, records.Where(part => part.Load is not null).Select(part => part.Record));
        Compare("Away", [.. GameOrder.Away, GameOrder.Builds], All<AwayPart>().Select(part => part.Name));
        Compare("Leap", [.. GameOrder.Leap, "SkillsSystem"], All<AwayPart>().Select(part => part.Name)); // Running skills lose no time.
        Assert.True(mistakes.Count == 0, string.Join("\n", mistakes));
        Assert.Distinct(GameOrder.Away);
        Assert.Distinct(GameOrder.Leap);

        List<T> All<T>() => [.. practice.Get<IEnumerable<T>>(), .. asleep.Resolve<IEnumerable<T>>()];

        void Compare(string list, string[] order, IEnumerable<string> registered)
        {
            var names = registered.Distinct().ToList();
            mistakes.AddRange(names.Except(order).Select(name => $"{name} is missing in GameOrder.{list}"));
            mistakes.AddRange(order.Except(names).Select(name => $"{name} is in GameOrder.{list}, but no module registers it for that"));
            mistakes.AddRange(order.CountBy(name => name).Where(entry => entry.Value > 1)
                .Select(entry => $"{entry.Key} is in GameOrder.{list} {entry.Value} times"));
        }
    }

    [Fact]
    public void No_method_that_the_game_calls_on_its_systems_is_empty()
    {
        string[] names = [.. GameOrder.Initialize, .. GameOrder.Step, .. GameOrder.EndWithCity, .. GameOrder.EndAfterCity];
        Assert.Empty(
            from type in typeof(GameOrder).Assembly.GetTypes()
            where names.Contains(type.Name)
            from method in type.GetMethods(BindingFlags.Instance | BindingFlags.Public | BindingFlags.DeclaredOnly)
            where method.ReturnType == typeof(void) && method.GetMethodBody()?.GetILAsByteArray() is { Length: <= 2 }
            select $"{type.Name}.{method.Name}");
    }

    /// <summary>Shortcuts give coins and lawyers for free. Only the gallery has them.</summary>
    [Fact]
    public void Shortcuts_for_developers_are_not_part_of_the_game_that_players_get() => Assert.DoesNotContain(
        typeof(GameOrder).Assembly.GetTypes(), type => type.Name.Contains("Shortcut", StringComparison.OrdinalIgnoreCase));
}
