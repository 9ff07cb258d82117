using Autofac;
using Pax.Engine;
using Torvane.Core.Game.Utils;
using Torvane.UI;

namespace Torvane.Pax.Commerce;

/// <summary>Registers seasons. Players never see one, since seasons.json is empty.</summary>
public sealed class SeasonModule : GameModule
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<SeasonsSystem>().AsSelf().As<ISeasonsSystem>().SingleInstance();
        builder.RegisterType<PaxSeasonSystemEventsListener>().As<ISeasonSystemEventsListener>().SingleInstance();
        builder.RegisterType<SeasonScreens>().As<ISeasonScreens>().SingleInstance();
        builder.RegisterType<PaxSeasonPremiumPurchaseService>().AsSelf().As<IOrderStep>().SingleInstance();
        builder.RegisterTypes(typeof(PaxSeasonStartConditionsService), typeof(PaxSeasonPointsMultiplierService),
            typeof(PaxSeasonCaseService), typeof(PaxSeasonPrizeClaimService), typeof(PaxSeasonResetService), typeof(PaxSeasonEndDialogService),
            typeof(PaxSeasonAnalyticsService), typeof(PaxCasesSystem), typeof(SeasonUIAdapter), typeof(SeasonPrizeTexts),
            typeof(SeasonProceduresFeature), typeof(PaxClientControllerIdProvider)).SingleInstance();
        builder.RegisterInstance(new PeopleMind(ePaxPeopleType.SPECIAL_CLIENT, ViewsAtStart: 0, () => new SpecialClientGraph()));
        builder.RegisterInstance(new CaseKind(
            PaxCasesSystem.CONTROLLER_SPECIAL, (row, client) => new PaxSpecialCaseController(row, client)));
        builder.AddGrants<PaxSeasonPrizeClaimService>(PaxSeasonPrizeClaimService.Source, claims => claims.FindAll());
        builder.AddMenu<SpecialCaseMenu, SpecialCaseMenuController>();
        builder.AddMenu<SeasonOfferMenu, SeasonOfferMenuController>();
        builder.AddToShop(ShopMenu.eFocusTarget.SALES, ui => ui.Part<SeasonOffersParentWidget>());

        // The number at the end is the offer's visual index in seasons.json.
        builder.RegisterInstance(new ColorLibrary
        {
            ["season_offer_widget_light_1"] = Color.Hex("#DDF3D8"), ["season_offer_widget_light_2"] = Color.Hex("#FFE9B5"),
            ["season_offer_widget_dark_1"] = Theme.Ink, ["season_offer_widget_dark_2"] = Theme.Ink,
        });
    }
}
