using Autofac;

namespace Torvane.Pax.GameUi;

public sealed class ReviewModule : GameModule
{
    protected override void Load(ContainerBuilder builder) =>
        builder.RegisterType<ReviewService>().As<IReviewService>().SingleInstance();
}
