using System.Net;
using Pax.Engine;
using Pax.Tests.Engine.Canvas;
using SkiaSharp;
using Torvane.Core;

namespace Pax.Tests.Kit;

public sealed class GameVariableImageTests
{
    private sealed class Storage : HttpMessageHandler
    {
        public readonly List<string> Asked = [];

        protected override Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancellation)
        {
            Asked.Add(request.RequestUri!.AbsoluteUri);
            byte[]? answer = request.RequestUri.Segments[^1] switch
            {
                "missing" => null,
                "text" => [1, 2, 3],
                "empty" => [],
                "huge" => Red(5000),
                _ => Red(3),
            };
            return AsyncTask.FromResult(answer is null
                ? new HttpResponseMessage(HttpStatusCode.NotFound)
                : new HttpResponseMessage { Content = new ByteArrayContent(answer) });
        }

        private static byte[] Red(int width)
        {
            using var picture = new SKBitmap(width, 2);
            picture.Erase(SKColors.Red);
            return picture.Encode(SKEncodedImageFormat.Png, 100).ToArray();
        }
    }

    [Fact]
    public async AsyncTask A_picture_is_downloaded_once_and_its_name_cannot_lead_to_another_file()
    {
        using var world = new World();
        var errors = new List<string>();
        world.Log.Line += (_, text) => errors.Add(text);
        var storage = new Storage();
        var images = new GameVariableImageHelper(world, new HttpClient(storage), "http://storage/");
        GameVariableModel Picture(string value) => new() { Name = "v", Type = GameVariableType.TYPE_IMAGE, Value = value };

        await images.Download(Picture("events/../../preferences.json"));
        var again = Picture("events/../../preferences.json");
        await images.Download(again);

        Assert.Single(storage.Asked);
        Assert.False(world.Files.Exists("preferences.json"));
        world.Open().Put("Event", new Rect(0, 0, 100, 100)).Add<Picture>(one => one.Image = again.GetAsSprite(null, world.Log)!);
        using (var photo = new Photo(world, Color.White)) Assert.Equal(Color.Hex("#FF0000"), photo.At(50, 50));
        Assert.Empty(errors);

        foreach (var value in new[] { "missing", "text", "empty", "huge" })
        {
            var none = Picture(value);
            await images.Download(none);
            Assert.StartsWith(value == "missing" ? "Unable to download" : $"http://storage/{value} must be a picture", errors[^1]);
            Assert.Equal("plain", none.GetAsSprite("plain", world.Log));
        }

        // An earlier version kept a sign-in page as the picture.
        await world.Files.Write(again.GetAsSprite(null, world.Log)!, "<html>"u8.ToArray());
        storage.Asked.Clear();
        await images.Download(Picture("events/../../preferences.json"));
        Assert.Single(storage.Asked);

        // The picture is shown even if it can't be stored, here because a file has the name of its folder.
        using var folder = new TestFolder();
        folder.Write("variables", "");
        using var full = new World(new WorldOptions { DataFolder = folder.FullName });
        var unkept = Picture("unkept");
        await new GameVariableImageHelper(full, new HttpClient(storage), "http://storage/").Download(unkept);
        Assert.True(full.Pictures.Has(unkept.GetAsSprite("plain", full.Log)!));
    }
}
