using System.Numerics;
using Autofac;

namespace Torvane.Pax.Commerce;

public sealed class HandoverModule : GameModule
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<HandoverService>().SingleInstance();

        // Adds coins and rosettes to the balance when their icons land at the counter. Saves contain them from the start.
        builder.AddGoods<IResourcesEffectsService>(CurrencyService.MONEY_CURRENCY, (effects, goods) =>
            effects.AddCurrencyAnimatedFromUiPoint(eResourceType.MONEY, goods.Amount, Vector2.Zero));
        builder.AddGoods<IResourcesEffectsService>(CurrencyService.TOKEN_CURRENCY, (effects, goods) =>
            effects.AddCurrencyAnimatedFromUiPoint(eResourceType.TOKENS, goods.Amount, Vector2.Zero));
        builder.AddGoods<IConsumableClaimService>(Goods.Skill, (skills, goods) => skills.ClaimConsumable(goods.Id, goods.Amount));
        builder.AddGoods<IManagerService>(Goods.Helper, (helpers, goods) => helpers.HireManager(goods.Id));
    }
}
