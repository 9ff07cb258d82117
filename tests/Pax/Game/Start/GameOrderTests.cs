using System.Reflection;
using Autofac;

namespace Pax.Tests.Game.Start;

public sealed class GameOrderTests
{
    /// <summary>Without a place nobody is saved or goes on. A name where nothing happens misleads whoever reads the order.</summary>
    [Fact]
    public void Everybody_stands_once_wherever_something_happens_to_them_and_nowhere_else()
    {
        using var practice = new Practice();
        var sleeping = new ContainerBuilder();
        sleeping.RegisterModule<DoctorEventsModuleInstaller>();
        EmergenciesModule.JoinEmergencies(sleeping);
        using var asleep = sleeping.Build();

        var systems = All<SystemPart>();
        var records = All<SavePart>();
        AssertSame(GameOrder.Initialize, systems.Where(part => part.Initializes).Select(part => part.Name));
        AssertSame([.. GameOrder.Start, .. GameOrder.StartInPlay], systems.Where(part => part.Starts).Select(part => part.Name));
        AssertSame(GameOrder.Step, systems.Where(part => part.Ticks).Select(part => part.Name));
        AssertSame([.. GameOrder.EndWithCity, .. GameOrder.EndAfterCity], systems.Where(part => part.Disposes).Select(part => part.Name));
        AssertSame(GameOrder.Gather, records.Where(part => part.Save is not null).Select(part => part.Record));
        AssertSame(GameOrder.Apply, records.Where(part => part.Load is not null).Select(part => part.Record));
        AssertSame(GameOrder.Away.Union(GameOrder.Leap), All<AwayPart>().Select(part => part.Name));
        Assert.Distinct(GameOrder.Away);
        Assert.Distinct(GameOrder.Leap);

        List<T> All<T>() => [.. practice.Get<IEnumerable<T>>(), .. asleep.Resolve<IEnumerable<T>>()];
        static void AssertSame(IEnumerable<string> order, IEnumerable<string> parts) => Assert.Equal(parts.Distinct().Order(), order.Order());
    }

    [Fact]
    public void No_system_has_a_hook_that_does_nothing()
    {
        string[] names = [.. GameOrder.Initialize, .. GameOrder.Step, .. GameOrder.EndWithCity, .. GameOrder.EndAfterCity];
        Assert.Empty(
            from type in typeof(GameOrder).Assembly.GetTypes()
            where names.Contains(type.Name)
            from method in type.GetMethods(BindingFlags.Instance | BindingFlags.Public | BindingFlags.DeclaredOnly)
            where method.ReturnType == typeof(void) && method.GetMethodBody()?.GetILAsByteArray() is { Length: <= 2 }
            select $"{type.Name}.{method.Name}");
    }

    /// <summary>They would give coins and lawyers to anybody. The gallery has them.</summary>
    [Fact]
    public void Developers_shortcuts_are_no_part_of_what_players_get() => Assert.DoesNotContain(
        typeof(GameOrder).Assembly.GetTypes(), type => type.Name.Contains("Shortcut", StringComparison.OrdinalIgnoreCase));
}
