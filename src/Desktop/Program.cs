using System.Globalization;
using Pax.Desktop;
using Pax.Engine;
using Pax.LocalServer;
using Torvane;
using Torvane.Core.Game.Utils;

return Launcher.Guard(() =>
{
    if (args is ["--check", var folder]) return Checker.Run(folder);
    var options = PlayOptions.Parse(args);
    var language = LanguageUtil.GetDeviceLanguage();
    CultureInfo.CurrentCulture = Cultures.Of(language);
    var worldOptions = new WorldOptions
    {
        StartUtc = DateTime.UtcNow,
        LocalOffset = DateTimeOffset.Now.Offset,
        DataFolder = options.Picture is null ? PlayerFolder() : null,
        Language = LanguageUtil.GetLanguageCode(language),
        Seed = options.Picture is null ? Random.Shared.Next() : 1,
    };
    return Launcher.Run(options, worldOptions, world => PaxGame.Start(world, key => new GameServer(world, key)));
});

static string PlayerFolder() =>
    Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.Create), "Pax");
