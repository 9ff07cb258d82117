using Torvane.Pax.Game.City;

namespace Pax.Tests.Game.Rooms;

public sealed class HelperTests
{
    [Fact]
    public void Each_hired_helper_appears_in_the_city_and_gives_its_bonus_also_after_a_restart()
    {
        using var folder = new TestFolder();
        using var practice = new Practice(folder.FullName);
        var reward = Reward(practice);
        var room = practice.Money.Capacity;
        string[] ids = [.. practice.Get<PaxGameStaticModel>().managers.Keys];
        Assert.Empty(Seen(practice));

        practice.Do(() =>
        {
            foreach (var id in (string[])[.. ids, .. ids, "NOBODY"]) practice.Get<IManagerService>().HireManager(id);
        });
        Check(practice);
        using var later = practice.Restart(folder.FullName);
        Check(later);
        later.Do(() => later.Get<IManagerService>().FireManager("AUNT_PENNY"));
        Assert.Equal((reward, ids.Length - 1), (Reward(later), Seen(later).Count()));

        void Check(Practice game)
        {
            Assert.Equal(ids, game.Get<IManagerService>().Save().unlockedManagers);
            Assert.Equal((reward * 1.5f, room * 1.5), (Reward(game), game.Money.Capacity));
            Assert.All(["TREE_HOUSE", "TREE_BED_01", "TREE_BED_02"], id => Assert.True(game.Zones.Find(id)!.IsBuilt));
            Assert.Equal(ids.Order(), Seen(game).Order());
            Assert.Empty(game.Problems);
        }
    }

    [Fact]
    public void Menus_describe_the_bonus_of_each_helper_and_offer_a_robot_a_day_after_its_area_was_built()
    {
        using var practice = new Practice();
        var adapter = practice.Get<UIManagersAdapter>();
        var data = practice.Get<PaxGameStaticModel>();
        Assert.Equal(["All fees +50%", "Piggy bank: +50% of its own size", "Prizes without films", ""],
            ((string[])["AUNT_PENNY", "UNCLE_MATTRESS", "NO_ADS", "AUTO_FOOD"])
            .Select(id => adapter.GetManagerDescription(data.GetManager(id)!)));
        Assert.Equal(["All fees +50%", "Baskets: +2", "Works by itself"],
            ((string[])["AUNT_PENNY", "TREE_HOUSE", "AUTO_FOOD"]).Select(id => adapter.GetManagerEffect(data.GetManager(id)!).Text));
        var pack = new PaxInAppStaticModel { managers = ["", "AUNT_PENNY", "NOBODY"] };
        Assert.Equal((false, false, "Aunt Penny"),
            (adapter.HasAnyInAppManager(pack), adapter.HasAllManagersOfType("Profits"),
                adapter.GetManagerName(adapter.GetFirstInAppManager(pack)!)));
        practice.Do(() => adapter.TryHireInAppManagers(pack));
        Assert.Equal((true, true), (adapter.HasAnyInAppManager(pack), adapter.HasAllManagersOfType("Profits")));

        practice.Build("BATH_AREA");
        Assert.False(adapter.IsAutoManagerZoneUnlockedAndTimeElapsed("BATH"));
        practice.Get<StatisticsSystem>().AddInt("BATH_AREA_BUILT_DAY", -1);
        Assert.Equal((true, false),
            (adapter.IsAutoManagerZoneUnlockedAndTimeElapsed("BATH"), adapter.IsAutoManagerZoneUnlockedAndTimeElapsed("TOYS")));
        practice.Get<StatisticsSystem>().AddInt("BATH_AREA_BUILT_DAY", 366);
        Assert.True(adapter.IsAutoManagerZoneUnlockedAndTimeElapsed("BATH"), "The clock ran a year ahead as it was built");
        Assert.Empty(practice.Problems);
    }

    private static float Reward(Practice practice) => practice.Room<OfficeRoomController>("CONSULTATION_01").GetReward();

    private static IEnumerable<string> Seen(Practice practice) =>
    [
        .. from view in practice.World.Scenes.FindAll<ManagerView>() where view.Object.Children[0].ActiveSelf select view.GetId(),
        .. from view in practice.World.Scenes.FindAll<PaxPeopleView>() where view.PeopleType == ePaxPeopleType.MANAGER
            select $"AUTO_{view.Object.GetBelow<PaxPeopleVisualData>()!.Name.Split('_')[^1]}",
    ];
}
