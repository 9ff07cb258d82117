using Autofac;
using Torvane.Online;

namespace Torvane.Pax.Economy;

public sealed class VideoModule : GameModule
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<VideoAdSystem>().SingleInstance();
        builder.RegisterType<VideoService>().AsSelf().As<IVideoService>().SingleInstance();
        builder.RegisterType<VideoCoins>().SingleInstance();
    }
}
