using Autofac;

namespace Torvane.Pax.Commerce;

public sealed class PurchasesModule : GameModule
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<PurchasesService>().SingleInstance();
        builder.RegisterType<PaymentScreens>().As<IPaymentScreens>().SingleInstance();
        builder.MenusFollow<PurchasesService>((purchases, tell) => purchases.Bought += tell);
    }
}
