namespace Pax.Tests.Game.Start;

public sealed class GameOrderTests
{
    [Fact]
    public void Everybody_has_one_place_in_each_list_and_is_known()
    {
        string[][] lists = [GameOrder.Initialize, GameOrder.Step, [.. GameOrder.EndWithCity, .. GameOrder.EndAfterCity]];
        foreach (var list in lists) Assert.Equal(list.Distinct(), list);
        var types = typeof(GameOrder).Assembly.GetTypes().Where(type => !type.IsInterface)
            .SelectMany(type => type.GetInterfaces().Append(type)).Select(type => type.Name).ToHashSet();
        Assert.All(lists.SelectMany(list => list), name => Assert.True(types.Contains(name) || types.Contains($"I{name}"), name));
    }

    /// <summary>What has none would never be saved, or stand still while the player is away.</summary>
    [Fact]
    public void Every_record_and_whoever_lives_on_alone_has_its_place()
    {
        using var practice = new Practice();
        foreach (var part in practice.Get<IEnumerable<SavePart>>())
        {
            if (part.Save is not null) Assert.Contains(part.Record, GameOrder.Gather);
            if (part.Load is not null) Assert.Contains(part.Record, GameOrder.Apply);
        }
        Assert.All(practice.Get<IEnumerable<AwayPart>>(), part => Assert.Contains(part.Name, GameOrder.Away.Concat(GameOrder.Leap)));
    }

    /// <summary>They would give coins and lawyers to anybody. The gallery has them.</summary>
    [Fact]
    public void Developers_shortcuts_are_no_part_of_what_players_get() => Assert.DoesNotContain(
        typeof(GameOrder).Assembly.GetTypes(), type => type.Name.Contains("Shortcut", StringComparison.OrdinalIgnoreCase));
}
