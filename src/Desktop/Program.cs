using System.Globalization;
using Pax.Desktop;
using Pax.Engine;
using Torvane;
using Torvane.Core.Game.Utils;

return Launcher.Guard(() =>
{
    if (args is ["--check", var folder]) return Checker.Run(folder);
    if (args is ["--bench"]) return Bench.Run();
    var options = PlayOptions.Parse(args);
    var language = LanguageUtil.GetDeviceLanguage();
    CultureInfo.CurrentCulture = Cultures.Of(language);
    var world = new WorldOptions
    {
        StartUtc = DateTime.UtcNow,
        LocalOffset = DateTimeOffset.Now.Offset,
        DataFolder = options.Picture is null ? PlayerFolder() : null,
        Language = LanguageUtil.GetLanguageCode(language),
    };
    return Launcher.Run(options, world, PaxGame.Start);
});

static string PlayerFolder() =>
    Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.Create), "Pax");
