using Autofac;
using Pax.Engine;
using Torvane.Core;
using Torvane.Pax.Game.City;
using Torvane.Pax.Game.Start;
using Torvane.UI;

namespace Torvane;

/// <summary>Where the game begins, with or without a window.</summary>
public static class PaxGame
{
    /// <summary>Tells the world which scenes and templates there are.</summary>
    public static void Register(World world)
    {
        CityScene.Register(world);
        world.Scenes.Add(GameScene.Name, GameScene.Build);
    }

    /// <summary>Opens the first scene. The server inside the game is made with the key that signs requests.</summary>
    /// <param name="more">Whatever else shall take part.</param>
    public static void Start(
        World world, Func<string, HttpMessageHandler> makeLocalServer, DoneGuides? done = null, Module? more = null)
    {
        SettingsCheck.ReadAll(world);
        Register(world);
        world.Scenes.Add(BootScene.Name, scene => BootScene.Build(scene, makeLocalServer, done, more));
        var boot = world.Scenes.Load(BootScene.Name)!;
        boot.Services!.Resolve<Core.Kernel>().Initialize(boot.FindChild(BootScene.BootTasks)!.Get<TaskManager>()!);
    }

    /// <summary>The player sees his practice, and can begin.</summary>
    public static bool IsPlaying(World world) => world.Scenes.FindObject(nameof(SplashScreen)) is null
        && world.Scenes.FindObject(nameof(GameSystem))?.Get<GameSystem>() is { IsPlaying: true };

    /// <summary>It was started, and isn't there yet.</summary>
    public static bool IsStarting(World world) => world.Scenes.IsOpen(BootScene.Name) && !IsPlaying(world);
}
