using System.Globalization;
using Pax.Desktop;
using Pax.Engine;
using Torvane.Core.Game.Utils;

return Launcher.Guard(() =>
{
    var options = PlayOptions.Parse(args);
    var language = LanguageUtil.GetDeviceLanguage();
    CultureInfo.CurrentCulture = Cultures.Of(language);
    var world = new WorldOptions
    {
        StartUtc = DateTime.UtcNow,
        LocalOffset = DateTimeOffset.Now.Offset,
        Language = LanguageUtil.GetLanguageCode(language),
    };
    return Launcher.Run(options, world, _ => { });
});
