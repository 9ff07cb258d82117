using Autofac;
using Pax.Engine;

namespace Torvane.Pax.GameUi;

public static class MenuJoining
{
    /// <summary>A screen of a feature. The interface makes it, and starts and ends it with the game.</summary>
    public static void AddMenu<TMenu>(this ContainerBuilder builder) where TMenu : PaxMenu, new() =>
        builder.Register(services => services.Resolve<PaxUISystem>().Find<TMenu>()).AsSelf().As<PaxMenu>().ExternallyOwned();

    /// <summary>The controller is also known by each interface that it has.</summary>
    public static void AddMenu<TMenu, TController>(this ContainerBuilder builder)
        where TMenu : PaxMenu, new() where TController : MenuController<TMenu>
    {
        builder.AddMenu<TMenu>();
        builder.RegisterType<TController>().AsSelf().AsImplementedInterfaces().SingleInstance().ExternallyOwned();
    }

    /// <summary>Menus, and the buttons over the city, tell of this: when it changes, all that are open are written anew.</summary>
    /// <param name="listen">Adds a listener to its event.</param>
    public static void MenusFollow<T>(this ContainerBuilder builder, Action<T, Action> listen) where T : class =>
        builder.Register(context =>
        {
            var services = context.Resolve<Services>();
            return new MenuNews(tell => listen(services.Resolve<T>(), tell));
        });

    /// <summary>
    /// Says something about a button over the city, or about a counter that leads to a shop. It is there once some feature has
    /// said what it opens. Several may speak about the same one.
    /// </summary>
    /// <param name="isThere">False while there is nothing to open.</param>
    /// <param name="isOn">It stands on green ground while that is so.</param>
    /// <param name="secondsLeft">Shown over its picture while it is above 0.</param>
    /// <param name="figure">For the gap in its name.</param>
    public static void HudButton<T>(
        this ContainerBuilder builder, string name, Action<T>? open = null, Func<T, bool>? isThere = null,
        Func<T, float>? secondsLeft = null, Func<T, bool>? isOn = null, Func<T, int>? figure = null) where T : class => builder.Register(context =>
    {
        var services = context.Resolve<Services>();
        var log = context.Resolve<World>().Log;
        T? found = null;
        return new HudButtonPart(name, open is null ? null : () => open(Find()), isThere is null ? null : () => Ask(isThere),
            secondsLeft is null ? null : () => Ask(secondsLeft), isOn is null ? null : () => Ask(isOn),
            figure is null ? null : () => Ask(figure));

        T Find() => found ??= services.Resolve<T>();

        // A feature that fails has no button, and the others keep theirs.
        TAnswer Ask<TAnswer>(Func<T, TAnswer> question) where TAnswer : struct
        {
            try { return question(Find()); }
            catch (Exception exception) { log.ErrorOnce(exception, name); }
            return default;
        }
    }).SingleInstance();

    /// <summary>The button has a badge, and this says what stands on it.</summary>
    public static void HudAlert<T>(this ContainerBuilder builder, string button) where T : class, IAlertsCalculator
    {
        builder.RegisterType<T>().IfNotRegistered(typeof(T)).SingleInstance();
        builder.Register(context => new HudAlertPart(button, context.Resolve<T>())).SingleInstance();
    }
}

public sealed record HudButtonPart(
    string Button, Action? Open, Func<bool>? IsThere, Func<float>? SecondsLeft, Func<bool>? IsOn, Func<int>? Figure);
internal sealed record MenuNews(Action<Action> Listen);
internal sealed record HudAlertPart(string Button, IAlertsCalculator Calculator);
