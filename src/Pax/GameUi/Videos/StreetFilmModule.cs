using Autofac;
using Torvane.Online;

namespace Torvane.Pax.GameUi;

public sealed class StreetFilmModule : GameModule
{
    protected override void Load(ContainerBuilder builder) =>
        builder.RegisterType<StreetFilm>().As<IVideoAdProvider>().SingleInstance();
}
