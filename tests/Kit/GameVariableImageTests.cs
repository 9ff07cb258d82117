using System.Net;
using Pax.Engine;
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
            return AsyncTask.FromResult(request.RequestUri.AbsolutePath.EndsWith("missing")
                ? new HttpResponseMessage(HttpStatusCode.NotFound)
                : new HttpResponseMessage { Content = new ByteArrayContent([1, 2, 3]) });
        }
    }

    [Fact]
    public async AsyncTask A_picture_is_fetched_once_and_its_name_leads_to_no_other_file()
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
        Assert.Equal([1, 2, 3], world.Files.Read(again.GetAsSprite(null, world.Log)!)!);
        Assert.Empty(errors);

        var missing = Picture("missing");
        await images.Download(missing);
        Assert.Equal("plain", missing.GetAsSprite("plain", world.Log));
        Assert.StartsWith("Unable to download image ", errors[0]);

        // A file lies where the folder of the pictures would be.
        using var folder = new TestFolder();
        folder.Write("variables", "");
        using var full = new World(new WorldOptions { DataFolder = folder.FullName });
        var unkept = Picture("unkept");
        await new GameVariableImageHelper(full, new HttpClient(storage), "http://storage/").Download(unkept);
        Assert.Equal("plain", unkept.GetAsSprite("plain", full.Log));
    }
}
