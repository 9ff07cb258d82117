using Pax.Engine;
using Torvane.Pools;

namespace Pax.Tests.Core;

public sealed class PoolTests : SceneTest
{
    public PoolTests() => World.Templates.Add("bubbles/Bubble", bubble => bubble.Add<Bubble>());

    private sealed class Bubble : Component;

    [Fact]
    public void A_pool_reuses_returned_objects_before_it_creates_new_ones()
    {
        Scene.AddChild("own").Add<Bubble>();
        var pool = new InternalPool<Bubble>("bubbles/Bubble", Scene, 2);
        Assert.All(Scene.Children, bubble => Assert.False(bubble.IsActive));

        var first = pool.Spawn()!;
        var second = pool.Spawn()!;
        var third = pool.Spawn()!;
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

    [Theory]
    [InlineData("bubbles/None")]
    [InlineData("bubbles/Empty")]
    [InlineData("bubbles/Broken")]
    public void A_pool_whose_template_is_missing_or_broken_stays_empty(string template)
    {
        World.Templates.Add("bubbles/Empty", _ => { });
        World.Templates.Add("bubbles/Broken", bubble => throw new InvalidOperationException($"{bubble.Add<Bubble>()} bursts"));
        var pool = new InternalPool<Bubble>(template, Scene, 5);
        Assert.Equal(0, pool.Size);
        Assert.Null(pool.Spawn());
        Assert.Empty(Scene.Children);
        Assert.All(Errors, error => Assert.Contains(template, error));
    }

    [Fact]
    public void A_pool_provides_an_object_that_was_added_to_it_and_destroys_it_when_it_is_removed()
    {
        var street = Scene.AddChild("Street", new(5, 0, 0));
        var pool = new Pool<Bubble>(new ObjectPool("bubbles/Bubble", Scene.AddChild("Pool"), 1));
        var own = street.AddChild("own").Add<Bubble>();
        pool.Register(own);
        var first = pool.Provide()!;
        Assert.Same(own, pool.Provide());

        own.Object.SetParent(street);
        own.Object.Position = street.Position;
        Assert.True(pool.Free(own));
        Assert.Equal((default, false), (own.Object.Position, own.IsLive));
        Assert.True(pool.Unregister(own));
        Assert.Equal((false, false, false), (own.Exists(), pool.Unregister(own), pool.Free(own)));
        Assert.Equal([first], pool.Used);
    }

    [Fact]
    public void A_loaded_variant_of_an_object_is_removed_when_another_is_loaded_even_if_that_one_does_not_exist()
    {
        World.Templates.Add("rooms/Office_01", _ => { });
        World.Templates.Add("rooms/Office_02", _ => { });
        Scene.AddChild("Office_01");
        var loader = new PrefabCollectionLoader("rooms", "Office", Scene);
        var first = loader.Load("01");
        Assert.Same(Scene.Children[0], first);

        Assert.Equal("Office_02", loader.Load("02")!.Name);
        Assert.False(first.Exists());
        Assert.Null(loader.Load("09"));
        Assert.Equal("No prefab found at path rooms/Office_09", Assert.Single(Errors));
        Assert.Empty(Scene.Children);
        Assert.Equal("Office_01", loader.Load("01")!.Name);
    }
}
