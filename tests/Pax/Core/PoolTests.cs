using Pax.Engine;
using Torvane.Pools;

namespace Pax.Tests.Core;

public sealed class PoolTests : SceneTest
{
    public PoolTests() => World.Templates.Add("bubbles/Bubble", bubble => bubble.Add<Bubble>());

    private sealed class Bubble : Component;

    [Fact]
    public void What_comes_back_is_handed_out_again_first_things_first()
    {
        Scene.AddChild("own").Add<Bubble>();
        var pool = new InternalPool<Bubble>("bubbles/Bubble", Scene, 2);
        Assert.All(Scene.Children, bubble => Assert.False(bubble.IsActive));

        var (first, second, third) = (pool.Spawn()!, pool.Spawn()!, pool.Spawn()!);
        Assert.Equal(["own", "Bubble", "Bubble"], new[] { first, second, third }.Select(bubble => bubble.Name));
        Assert.True(third.IsLive);

        var elsewhere = Scene.AddChild("elsewhere");
        third.Object.SetParent(elsewhere);
        pool.Despawn(third);
        pool.Despawn(first);
        Assert.Same(Scene, third.Object.Parent);
        Assert.Same(first, pool.Spawn());

        third.Object.Destroy();
        Assert.NotSame(third, pool.Spawn());
        pool.Dispose();
        Assert.False(second.Exists());
    }

    [Fact]
    public void A_missing_template_gives_nothing_instead_of_hanging()
    {
        var pool = new InternalPool<Bubble>("bubbles/None", Scene, 5);
        Assert.Equal(0, pool.Size);
        Assert.Null(pool.Spawn());
    }

    [Fact]
    public void A_look_takes_the_place_of_the_one_before_unless_there_is_none()
    {
        World.Templates.Add("rooms/Office_01", _ => { });
        World.Templates.Add("rooms/Office_02", _ => { });
        Scene.AddChild("Office_01");
        var loader = new PrefabCollectionLoader("rooms", "Office", Scene);
        var first = loader.Load("01");
        Assert.Same(Scene.Children[0], first);

        Assert.Equal("Office_02", loader.Load("02")!.Name);
        Assert.False(first.Exists());
        Assert.Equal("Office_02", loader.Load("09")!.Name);
        Assert.Contains("rooms/Office_09", Assert.Single(Errors));
        Assert.Single(Scene.Children);
    }
}
