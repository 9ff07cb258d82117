using Pax.Engine;
using Torvane.Oro.Game.UI;

namespace Pax.Tests.Kit;

public sealed class UIPoolsTests : SceneTest
{
    private readonly OroUIPools _pools;

    public UIPoolsTests()
    {
        World.Templates.Add(nameof(Card), card => card.Add<Card>());
        World.Templates.Add(nameof(Star), star => star.Add<Star>());
        _pools = new OroUIPools(Scene);
    }

    private sealed class Card : Component;
    private sealed class Star : Component;

    private int Waiting => Scene.GetAllBelow<Card>(includeInactive: true).Count(card => !card.Object.ActiveSelf);

    [Fact]
    public void An_owner_returns_all_his_widgets_of_one_kind_to_the_pool_and_other_owners_keep_theirs()
    {
        var first = _pools.Spawn<Card>("menu")!;
        var second = _pools.Spawn<Card>("menu")!;
        var other = _pools.Spawn<Card>("popup")!;
        var star = _pools.Spawn<Star>("menu")!;
        first.Object.Name = "Card of Biscuit";
        Assert.Equal([second, first], _pools.GetSpawnedElementsBy<Card>("menu"));
        Assert.Equal((true, false), (_pools.IsOwnedBy(first, "menu"), _pools.IsOwnedBy(first, "popup")));

        _pools.DespawnAllOwnedBy<Card>("menu");
        Assert.Equal((false, false, true, true), (first.IsLive, second.IsLive, other.IsLive, star.IsLive));
        Assert.Equal((nameof(Card), typeof(Card).FullName), (first.Name, first.Object.Parent!.Name));
        Assert.Empty(_pools.GetSpawnedElementsBy<Card>("menu"));
        Assert.Same(first, _pools.Spawn<Card>("popup"));
    }

    [Fact]
    public void A_pool_can_create_widgets_in_advance()
    {
        _pools.Prepare<Card>(2);
        Assert.Equal(2, Waiting);
        var card = _pools.Spawn<Card>("menu")!;
        _pools.Prepare<Card>(5);
        Assert.Equal((5, true), (Waiting, card.IsLive));
    }
}
