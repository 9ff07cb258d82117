using Torvane.Pax.Commerce;
using Torvane.Pax.GameUi;
using Torvane.Pax.Pets;
using Torvane.UI;

namespace Pax.Gallery;

internal sealed partial class Player
{
    /// <summary>After so many seconds with nothing to buy it looks for a way not to wait.</summary>
    private const double Patience = 60;

    /// <summary>What it wants for marbles, in this order: first the gems for a second team.</summary>
    private static readonly string[] s_products = ["starter_pack", "aunt_penny", "builder_team", "investigator_team", "uncle_mattress", "builder_team"];

    private int _bought, _sittingOfShop = -1;

    /// <summary>A film runs, something is being paid, or a family takes a guest home before its eyes.</summary>
    private bool IsBusy()
    {
        if (Sees(nameof(FilmScreen))) return true;
        if (_game.Resolve<PurchasesService>().IsPaying)
        {
            if (!Press("StoreConfirm")) Press("StoreReject");
            return true;
        }
        if (_game.Resolve<PaxUISystem>().CurrentMenuInStack is not AdoptionScorePopup) return TakeIncome();
        if (Press("AdoptionAcceptButton")) Idle.End(_world.Clock.Time);
        return true;
    }

    /// <summary>The presents of the day, and what the practice earned alone. A film doubles that, if it fits.</summary>
    private bool TakeIncome()
    {
        if (Sees(nameof(FilmScreen))) return true;
        if (_world.Scenes.FindObject(nameof(WelcomeMenu))?.Get<WelcomeMenu>() is { } welcome)
        {
            var money = _world.Scenes.Find("Game")!.Services!.Resolve<CurrencyService>().MoneyController;
            var isWorthIt = _habits.TakesGifts && money.GetAmount() + 1.5 * welcome.IncomeAmount <= money.Capacity;
            return isWorthIt && Press("WelcomeVideoButton") || Press("WelcomeMenuClose");
        }
        return Press("DailyPrizesClaimButton");
    }

    private void TakeGifts()
    {
        UseSkills();
        WatchFilms();
        if (_sittingOfShop < Sittings) GoShopping();
        SpendGems();
    }

    private void UseSkills()
    {
        var (skills, guests) = (_game.Resolve<ISkillsSystem>(), _game.Resolve<ShelterService>().ShelterPets);
        foreach (var skill in skills.Skills)
        {
            if (!skill.CanActivate) continue;
            var isTime = skill.StaticModel.type switch
            {
                eSkillType.TIME_WARP => IsBored && _money.GetAmount() < _money.Capacity / 2,
                eSkillType.TOKEN_BOOSTER => guests.Any(guest => guest.IsAtMaxLevel),
                _ => true,
            };
            if (isTime) skills.TryActivate(skill);
        }
    }

    private bool IsBored => WithoutPurchase.Seconds(_world.Clock.Time) > Patience;

    /// <summary>For a gift of coins, for more income while no helper brings that, and for less waiting.</summary>
    private void WatchFilms()
    {
        var (gift, income) = (_game.Resolve<VipMenuController>(), _game.Resolve<IVideoProfitsService>());
        if (!_game.Resolve<IVideoService>().HasVideo) return;
        if (gift.HasOffer) Watch(gift.OnVideoFinished);
        else if (_game.Resolve<IManagerMultipliersService>().GetTotalProfitsMultiplier() == 0 && income.RemainingTime <= 0)
            Watch(income.OnProfitVideoWatched);
        else if (_game.Resolve<PaxGachaSpinSystem>() is var spins && spins.RemainingTimeToFreeLaunch(PaxGachaSpinSystem.FreeSpin) == 0)
            Watch(() => spins.LaunchLawyerFreeSpin(PaxGachaSpinSystem.FreeSpin));
        else if (IsBored && _game.Resolve<UIZonesAdapter>().GetFirstZoneToFinishBuilding() is { } site)
        {
            var (films, (id, seconds)) = (_game.Resolve<IProgressTimeReducerSystem>(), _game.Resolve<UIZonesAdapter>().GetBuildingVideoIdDuration(site));
            if (films.GetRemainingAds(id, seconds) > 0 && films.GetRemainingCooldown(id) == 0) Watch(() =>
            {
                films.StartCooldown(id, seconds);
                site.Build.Tick(films.GetReductionTime((int)site.Build.RemainingTime));
            });
        }
    }

    private void Watch(Action reward) => _game.Resolve<IVideoService>().WatchVideo("", new Film(reward));

    private sealed class Film(Action reward) : IVideoEventsListener
    {
        public void OnVideoFinished() => reward();
        public void OnVideoCanceled() { }
    }

    /// <summary>Once a sitting. The merchant's gems are cheaper than anybody's.</summary>
    private void GoShopping()
    {
        _sittingOfShop = Sittings;
        var merchant = _game.Resolve<TabbitService>();
        if (merchant.DailyStock?.offers.Find(offer => offer.ExternalId == "road_gems" && merchant.CanPurchaseOffer(offer.Id)) is { } gems)
            merchant.PurchaseOffer(gems.Id, null, null);
        else if (_bought < s_products.Length)
            _game.Resolve<PurchasesService>().PurchaseInApp(new InAppData(s_products[_bought], "SHOP"), _ => _bought++);
    }

    /// <summary>For a second team of builders, then of detectives; later for less waiting.</summary>
    private void SpendGems()
    {
        var (shop, gems, rooms) = (_game.Resolve<PurchasesService>(), _game.Resolve<CurrencyService>().Gems, _game.Resolve<UIZonesAdapter>());
        if (!shop.HasBoughtGemsBuilder)
        {
            if (gems >= shop.GemsBuilderCost) shop.PurchaseBuilderWithGems();
        }
        else if (!shop.HasBoughtGemsInvestigator)
        {
            if (gems >= shop.GemsInvestigatorCost) shop.PurchaseInvestigatorWithGems();
        }
        else if (IsBored && rooms.GetFirstZoneToFinishBuilding() is { } site && rooms.GetInstantBuildGemsCost(site) <= gems)
            rooms.PurchaseInstantBuild(site);
    }
}
