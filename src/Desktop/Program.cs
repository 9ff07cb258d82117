using Pax.Desktop;
using Pax.Engine;
using Pax.LocalServer;
using Torvane;
using Torvane.Core.Game.Utils;
using Torvane.Pax.Game;
using Torvane.UI;

return Launcher.Guard(() =>
{
    if (args is ["--check", var content]) return Checker.Run(content);
    var options = PlayOptions.Parse(args);
    var folder = options.Picture is null ? PlayerFolder() : null;
    using var reserved = folder is null ? null : Reserve(folder);
    if (folder is not null) Launcher.CompileAhead(folder);
    var worldOptions = new WorldOptions
    {
        StartUtc = DateTime.UtcNow,
        LocalOffset = DateTimeOffset.Now.Offset,
        DataFolder = folder,
        Language = options.Language ?? LanguageUtil.GetLanguageCode(LanguageUtil.GetDeviceLanguage()),
        Seed = options.Picture is null ? Random.Shared.Next() : 1,
    };
    var done = new DoneGuides(options.Done is ["all"] ? Enum.GetNames<eTutorial>() : options.Done);
    return Launcher.Run(options, worldOptions, world => PaxGame.Start(world, key => new GameServer(world, key), done));
});

static string PlayerFolder()
{
    var data = Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.Create);
    return Directory.CreateDirectory(Path.Combine(data, "Pax")).FullName;
}

// Two games would overwrite what the other one saved.
static FileStream Reserve(string folder)
{
    var file = Path.Combine(folder, "running");
    try { return new FileStream(file, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None); }
    catch (IOException) when (File.Exists(file)) { throw new InvalidOperationException("Pax is running already."); }
}
