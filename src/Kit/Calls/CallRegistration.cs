using Autofac;

namespace Torvane.Online;

public static class CallRegistration
{
    public static void OverwriteCall<TOriginal, TNew>(this ContainerBuilder builder) where TNew : TOriginal, new() where TOriginal : CallBase =>
        builder.RegisterInstance(new CallFactoryOverwrite(typeof(TOriginal), () => new TNew()));
}
