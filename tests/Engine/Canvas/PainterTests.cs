using System.Numerics;
using Pax.Engine;

namespace Pax.Tests.Engine.Canvas;

public class PainterTests
{
    [Fact]
    public void Shows_pictures_and_texts_and_paints_again_only_after_a_change()
    {
        using var world = new World();
        var canvas = world.Open();
        var box = canvas.Put("Box", new Rect(0, 0, 100, 100)).Add<Picture>();
        box.Color = Color.Hex("#FF0000");
        var label = canvas.Put("Text", new Rect(200, 0, 200, 40)).Add<Label>(l => l.Text = "Hello");

        var list = world.Painter.Paint();
        var version = list.Version;
        using (var photo = new Photo(world, Color.White))
        {
            Assert.Equal(Color.Hex("#FF0000"), photo.At(99, 99));
            Assert.Equal(Color.White, photo.At(101, 99));
        }
        world.Step(0.1f);
        Assert.Equal(version, world.Painter.Paint().Version);

        box.Color = Color.Hex("#0000FF");
        label.Object.LocalScale = new Vector3(2);
        using var later = new Photo(world, Color.White);
        Assert.Equal(Color.Hex("#0000FF"), later.At(99, 99));
        Assert.NotEqual(version, list.Version);
    }

    [Fact]
    public void An_unknown_picture_is_named_once_and_can_be_seen()
    {
        using var world = new World();
        var said = new List<string>();
        world.Log.Line += (_, text) => said.Add(text);
        var canvas = world.Open();
        foreach (var size in new[] { 50, 100 }) canvas.Put("Icon", new Rect(0, 0, size, size)).Add<Picture>(p => p.Image = "no-such-thing");

        using var photo = new Photo(world, Color.White);

        Assert.Single(said, "There is no picture no-such-thing");
        Assert.NotEqual(Color.White, photo.At(2, 50));
    }
}
