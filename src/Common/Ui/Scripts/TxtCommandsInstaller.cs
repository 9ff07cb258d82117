using Autofac;

namespace Torvane.UI;

/// <summary>Registers the engine that plays scripts, and the commands that any game needs. Not all of them occur in this game's guides.</summary>
public sealed class TxtCommandsInstaller : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<TextProcessor>().SingleInstance();
        builder.RegisterType<TxtCommandEngine>().AsSelf().As<ITxtCommandEngine>().SingleInstance();
        builder.RegisterType<TargetableService>().As<ITargetableService>().SingleInstance();
        builder.RegisterType<TxtEventService>().As<ITxtEventService>().SingleInstance();
        builder.AddCommand<TxtCommandCamera>("CAMERA");
        builder.AddCommand<TxtCommandWait>("WAIT");
        builder.AddCommand<TxtCommandWaitEvent>("WAIT_EVENT");
        builder.AddCommand<TxtCommandWaitMultipleEvents>("WAIT_MULTI_EVENT");
        builder.AddCommand<TxtCommandParticle>("PARTICLE");
        builder.AddCommand<TxtCommandFilterInput>("FILTER");
        builder.AddCommand<TxtCommandScroll>("SCROLL");
        builder.AddCommand<TxtCommandClick>("CLICK");
        builder.AddCommand<TxtCommandPoint>("POINT");
        builder.AddCommand<TxtCommandCharacter>("CHARACTER");
        builder.AddCommand<TxtCommandSay>("SAY");
        builder.AddCommand<TxtCommandVisibility>("DIALOG");
        builder.AddCommand<TxtCommandDialogBox>("BOX");
        builder.AddCommand<TxtCommandDialogBoxOffset>("BOX_OFFSET");
        builder.AddCommand<TxtCommandImage>("IMAGE");
    }
}

public static class ScriptRegistration
{
    /// <param name="id">Name of the command in scripts, in capitals. A line begins with it.</param>
    public static void AddCommand<T>(this ContainerBuilder builder, string id) where T : TxtCommandBase =>
        builder.RegisterType<T>().Named<TxtCommandBase>(id);
}
