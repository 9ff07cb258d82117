using Pax.Engine;
using Torvane.Online;

namespace Pax.Tests.Online;

public class SettingsTests
{
    [Theory]
    [InlineData("http://localhost:8080/", "", "", true)]
    [InlineData("http://127.0.0.1/", "", "", true)]
    [InlineData("https://pax.example/", "key", "", true)]
    [InlineData("https://pax.example/", "", "", false)]
    [InlineData("http://pax.example/", "key", "", false)]
    [InlineData("http://localhost/", "", "http://localhost/geoip", true)]
    [InlineData("http://localhost/", "", "https://places.example/", true)]
    [InlineData("http://localhost/", "", "http://places.example/", false)]
    public void An_address_on_another_computer_needs_https_and_that_of_the_server_also_a_key(
        string address, string key, string countryService, bool isAccepted)
    {
        var settings = new CoreServerSettings
        {
            serverList = new() { [eSelectedServer.production] = address },
            productionServer = eSelectedServer.production,
            S3URL = address,
            serverHash = key,
            GeoIpURL = countryService,
        };
        if (isAccepted) settings.ThrowIfServerIsUnprotected();
        else Assert.Throws<InvalidOperationException>(settings.ThrowIfServerIsUnprotected);
    }

    [Fact]
    public void The_server_key_comes_from_the_settings_if_the_environment_variable_is_missing_or_empty()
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
    public void Development_builds_use_the_server_that_the_settings_select_for_them()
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
