using Pax.Desktop;
using Pax.Engine;

return Launcher.Guard(() =>
{
    var options = PlayOptions.Parse(args);
    return Launcher.Run(options, new WorldOptions { StartUtc = DateTime.UtcNow }, _ => { });
});
