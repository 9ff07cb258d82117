using Pax.Engine;
using Torvane.Online;

namespace Pax.Tests.Online;

public class SettingsTests
{
    [Theory]
    [InlineData("http://localhost:8080/", "", true)]
    [InlineData("http://127.0.0.1/", "", true)]
    [InlineData("https://pax.example/", "key", true)]
    [InlineData("https://pax.example/", "", false)]
    [InlineData("http://pax.example/", "key", false)]
    public void A_server_elsewhere_needs_https_and_a_key(string address, string key, bool isAccepted)
    {
        var settings = new CoreServerSettings
        {
            serverList = new() { [eSelectedServer.production] = address },
            productionServer = eSelectedServer.production,
            S3URL = address,
            serverHash = key,
        };
        if (isAccepted) settings.RefuseOpenServer();
        else Assert.Throws<InvalidOperationException>(settings.RefuseOpenServer);
    }

    [Fact]
    public void The_key_comes_with_the_game_and_an_empty_environment_variable_does_not_replace_it()
    {
        using var content = new TestFolder();
        content.Write(CoreServerSettings.File, """{ "serverHash": "key" }""");
        using var world = new World(new WorldOptions { ContentFolder = content.FullName });
        Assert.Equal("key", CoreServerSettings.Read(world).serverHash);

        Environment.SetEnvironmentVariable(CoreServerSettings.HashVariable, "");
        var hash = CoreServerSettings.Read(world).serverHash;
        Environment.SetEnvironmentVariable(CoreServerSettings.HashVariable, null);
        Assert.Equal("key", hash);
    }

    [Fact]
    public void Development_builds_have_a_server_of_their_own()
    {
        var settings = new CoreServerSettings
        {
            serverList = new() { [eSelectedServer.local] = "http://a/", [eSelectedServer.development] = "http://b/" },
            selectedServer = eSelectedServer.development,
        };
        Assert.Equal(("http://a/index.php/", true), (settings.serverURL, settings.IsInsideTheGame));
        settings = settings with { IsDevelopment = true };
        Assert.Equal(("http://b/index.php/", false), (settings.serverURL, settings.IsInsideTheGame));
    }
}
