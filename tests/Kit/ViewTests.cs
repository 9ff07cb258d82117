using Pax.Engine;
using Torvane.Core;
using Torvane.Pools;

namespace Pax.Tests.Kit;

public sealed class ViewTests : SceneTest
{
    public ViewTests() => World.Templates.Add("cards/Card", card => card.Add<Card>());

    private sealed record Guest(string Id) : IModel { public string Id { get; set; } = Id; }

    private sealed class Card : View<Guest>
    {
        public string Text { get; private set; } = "";
        protected override void Show(Guest? model) => Text = model?.Id ?? "nobody";
    }

    [Fact]
    public void Only_the_model_that_a_view_shows_can_release_it_and_released_views_are_reused()
    {
        var max = new Guest("Max");
        var otherMax = new Guest("Max");
        var cards = new PooledController(new(new ObjectPool("cards/Card", Scene.AddChild("Pool"), 1)));
        var card = (Card)cards.Show(max)!;
        Assert.Equal(("Max", true), (card.Text, card.IsLive));
        Assert.False(cards.FreeView(otherMax));
        Assert.Same(card, cards.Find(model => model.Id == "Max"));

        Assert.True(cards.FreeView(max));
        Assert.Equal((null, false), (card.Model, card.IsLive));
        var table = Scene.AddChild("Table", new(5, 0, 0));
        Assert.Same(card, cards.Show(otherMax, table));
        Assert.Equal(table.Position, card.Object.Position);

        card.Object.Destroy();
        Assert.NotSame(card, cards.Show(max));
        cards.FreeAll();
        Assert.Null(cards.Find(_ => true));
        Assert.True(cards.FreeView((IModel?)null));
        cards.Dispose();
        Assert.True(cards.Show(max).Exists());
    }

    [Fact]
    public void A_MonoController_shows_all_its_models_in_the_same_view()
    {
        var max = new Guest("Max");
        var mia = new Guest("Mia");
        var controller = new MonoController("cards/Card", Scene);
        var card = (Card)controller.Show(max)!;
        Assert.Same(card, controller.Show(mia));
        Assert.False(controller.FreeView(max));
        Assert.True(controller.FreeView(mia));
        Assert.False(card.IsLive);
        Assert.Same(card, controller.Show(new Progress(new())));
        Assert.Equal(("nobody", true), (card.Text, card.IsLive));
    }

    [Fact]
    public void A_PooledByTypeController_has_a_pool_of_views_for_each_type_and_warns_about_unknown_types()
    {
        var warnings = new List<string>();
        World.Log.Line += (level, text) => { if (level == LogLevel.Warning) warnings.Add(text); };
        var kinds = new PooledByTypeController(World,
            ("Cat", new(new(new ObjectPool("cards/Card", Scene.AddChild("Cats"))))),
            ("Dog", new(new(new ObjectPool("cards/Card", Scene.AddChild("Dogs"))))));
        var dog = kinds.Show("Dog", new Guest("Rex"))!;
        Assert.True(kinds.FreeView(dog));
        Assert.Null(dog.BaseModel);
        Assert.Null(kinds.Show("Bird", new Guest("Pip")));
        Assert.Contains("Bird", Assert.Single(warnings));
    }
}
