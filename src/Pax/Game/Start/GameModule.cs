using System.Reflection;
using Autofac;
using Pax.Engine;
using Module = Autofac.Module;

namespace Torvane.Pax.Game;

/// <summary>What a feature brings into the game. Each class that derives from this one is found by itself.</summary>
public abstract class GameModule : Module
{
    internal static IEnumerable<GameModule> FindAll() => Assembly.GetExecutingAssembly().GetTypes()
        .Where(type => type.IsSubclassOf(typeof(GameModule)) && !type.IsAbstract)
        .OrderBy(type => type.FullName, StringComparer.Ordinal)
        .Select(type => (GameModule)Activator.CreateInstance(type)!);

    /// <summary>What all features have registered, for checks that look at it without a game.</summary>
    internal static IContainer BuildAll()
    {
        var builder = new ContainerBuilder();
        foreach (var module in FindAll()) builder.RegisterModule(module);
        return builder.Build();
    }
}

public static class GameJoining
{
    /// <summary>
    /// The system takes part in the game, in the order of <see cref="GameOrder"/>. One that takes several frames to end gives
    /// `close` in place of `dispose`. What begins with play, once the save and the time away are in, is its `start`.
    /// </summary>
    public static void JoinGame<T>(
        this ContainerBuilder builder, Action<T>? initialize = null, Action<T, float>? tick = null, Action<T>? dispose = null,
        Func<T, AsyncTask>? close = null, Action<T>? start = null) where T : class =>
        builder.RegisterInstance<SystemPart>(new SystemPart<T>(initialize, start, tick, dispose, close));

    /// <summary>A record of the save: how it is gathered, and how it is given back. Either may be missing.</summary>
    public static void JoinSave<T>(
        this ContainerBuilder builder, string record, Action<T, PaxGamePersistentModel>? save = null,
        Action<T, PaxGamePersistentModel>? load = null) where T : class =>
        builder.Register(_ => new SavePart(record, For(save), For(load))).SingleInstance();

    /// <summary>As <see cref="JoinSave{T}"/>, for what takes several frames to come back.</summary>
    public static void JoinSaveOverFrames<T>(
        this ContainerBuilder builder, string record, Action<T, PaxGamePersistentModel> save,
        Func<T, PaxGamePersistentModel, AsyncTask> load) where T : class =>
        builder.Register(_ => new SavePart(record, For(save), (services, root) => load(services.Resolve<T>(), root))).SingleInstance();

    /// <summary>
    /// Time passes for this system while the player is away, and when a skill lets it leap: all of it in one step, in the order
    /// of <see cref="GameOrder.Away"/>.
    /// </summary>
    public static void JoinAway<T>(this ContainerBuilder builder, Action<T, float> pass) where T : class =>
        builder.RegisterInstance(new AwayPart(NameOf(typeof(T)), (services, seconds) => pass(services.Resolve<T>(), seconds)));

    /// <summary>
    /// Something to come back for: who closed the game is told when the first of these times is up. The key names two texts of
    /// the sheet NATIVE, with _TITLE and _TICKER.
    /// </summary>
    /// <param name="secondsLeft">Any number of times; what isn't above the threshold is not worth a word.</param>
    public static void AddReminder<T>(
        this ContainerBuilder builder, string key, Func<T, IEnumerable<float>> secondsLeft, float threshold = 60) where T : class =>
        builder.Register(context =>
        {
            var services = context.Resolve<Services>();
            return new Reminder(key, () => secondsLeft(services.Resolve<T>()), threshold);
        }).SingleInstance();

    /// <summary>As <see cref="GameOrder"/> knows it.</summary>
    internal static string NameOf(Type system) => system.IsInterface ? system.Name[1..] : system.Name;

    private static Func<Services, PaxGamePersistentModel, AsyncTask>? For<T>(Action<T, PaxGamePersistentModel>? action)
        where T : class => action is null ? null : (services, root) =>
    {
        action(services.Resolve<T>(), root);
        return AsyncTask.CompletedTask;
    };
}

/// <summary>One system's part in the life of the game.</summary>
public abstract class SystemPart(Type type)
{
    public string Name { get; } = GameJoining.NameOf(type);

    public abstract void Find(Services services);
    public abstract void Initialize();
    public abstract void Start();
    public abstract void Tick(float seconds);
    public abstract AsyncTask Dispose();

    public abstract bool Initializes { get; }
    public abstract bool Starts { get; }
    public abstract bool Ticks { get; }
    public abstract bool Disposes { get; }
    public override string ToString() => Name;
}

internal sealed class SystemPart<T>(
    Action<T>? initialize, Action<T>? start, Action<T, float>? tick, Action<T>? dispose, Func<T, AsyncTask>? close)
    : SystemPart(typeof(T)) where T : class
{
    private T _system = null!;

    public override bool Initializes => initialize is not null;
    public override bool Starts => start is not null;
    public override bool Ticks => tick is not null;
    public override bool Disposes => dispose is not null || close is not null;

    public override void Find(Services services) => _system = services.Resolve<T>();
    public override void Initialize() => initialize!(_system);
    public override void Start() => start!(_system);
    public override void Tick(float seconds) => tick!(_system, seconds);

    public override AsyncTask Dispose()
    {
        dispose?.Invoke(_system);
        return close?.Invoke(_system) ?? AsyncTask.CompletedTask;
    }
}

public sealed record SavePart(
    string Record, Func<Services, PaxGamePersistentModel, AsyncTask>? Save, Func<Services, PaxGamePersistentModel, AsyncTask>? Load);

public sealed record AwayPart(string Name, Action<Services, float> Pass);

public sealed record Reminder(string Key, Func<IEnumerable<float>> SecondsLeft, float Threshold);
