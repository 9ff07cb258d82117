using System.Numerics;
using System.Text.RegularExpressions;
using Newtonsoft.Json.Linq;
using Pax.Engine;
using Pax.Tests.Game;
using Pax.Tests.Game.Start;
using Torvane.UI;

namespace Pax.Tests.Economy;

public sealed class SkillTests : IDisposable
{
    private readonly Practice _practice = new();

    private ISkillsSystem Skills => _practice.Get<ISkillsSystem>();
    private int TemporaryCouriers => _practice.Get<EmployeesSystem>()
        .Find<DeliveryWorkerController>(courier => courier.paxModel.temporary, includeTemporaryWorkers: true).Count;
    private List<DeliveryBoothController> TemporaryCounters =>
        _practice.Get<IZonesSystem>().Find<DeliveryBoothController>(booth => booth.IsTemporary);

    public void Dispose()
    {
        _practice.Dispose();
        Assert.Empty(_practice.Problems);
    }

    [Fact]
    public void Espresso_doubles_the_speed_of_lawyers_for_the_stated_time_even_across_a_restart()
    {
        Give("ESPRESSO");
        using (_practice.World.Loop.Enter()) _practice.Get<MiradorSkillMenuController>().ShowMenu();
        _practice.World.Play(1);
        _practice.Game.Press("BELLY_RUB_SkillButton");
        Assert.False(CanUse());
        _practice.Game.Press("ESPRESSO_SkillButton");
        _practice.Game.Press("UseSkillButton", 0.1);
        Assert.StartsWith("In stock: 1\nStill running: ", _practice.Game.Text("Panel/Row/Amount"));
        Assert.False(CanUse());
        Assert.Equal(2, _practice.Get<SkillService>().GetFactor(eSkillType.INSTANT_WORK));
        _practice.Game.Press(Key.Escape);
        _practice.World.Play(1);
        Assert.Equal(1, RingOf(0), 0.02f);

        _practice.World.Play(28.5);
        Assert.Equal(0.9f, Skills.Find("ESPRESSO")!.RemainingEffect, 0.01f);
        Use("LUCKY_PAW");
        _practice.World.Play(0.5);
        Assert.Equal((0.9f, 1), (RingOf(0), RingOf(1)));
        _practice.Save();
        Restart();
        var left = Skills.Find("ESPRESSO")!.RemainingCharges;
        Assert.InRange(left, 30, 211);

        _practice.World.Play(left + 1);
        Assert.Equal(1, _practice.Get<SkillService>().GetFactor(eSkillType.INSTANT_WORK));
        Assert.Equal((true, false), (_practice.Game.Sees("ActiveSkill_0"), _practice.Game.Sees("ActiveSkill_1")));

        float RingOf(int place) => _practice.World.Scenes.FindObject($"ActiveSkill_{place}")!.GetBelow<Ring>()!.Fill;
        bool CanUse() => _practice.World.Scenes.FindObject("UseSkillButton")!.Get<ButtonBase>()!.Interactable;
    }

    [Fact]
    public void A_long_list_of_skills_opens_at_the_first_usable_skill_with_its_button_in_view()
    {
        var rows = new JObject(Enumerable.Range(0, 23).Select(place => new JProperty($"PAW_{place}", new JObject
        {
            ["id"] = $"PAW_{place}", ["type"] = nameof(eSkillType.GOLDEN_POOP), ["iconName"] = "lucky", ["localizationKey"] = "LUCKY_PAW",
            ["controllerType"] = SkillController.TIME, ["duration"] = 300, ["bonus"] = 2,
        })));
        using var practice = new Practice(
            new PlayedGame(width: 1280, height: 720, tables: new JObject(new JProperty("skills", rows))).UntilPlaying());
        practice.CloseMenus();
        practice.Do(() =>
        {
            practice.Get<ISkillsSystem>().Find("PAW_15")!.Add(1);
            practice.Get<MiradorSkillMenuController>().ShowMenu();
        });
        practice.World.Play(1);
        Assert.Equal(HeightOf("Skills"), HeightOf("PAW_15_SkillButton"), 10f);
        Assert.InRange(HeightOf("UseSkillButton"), 30, HeightOf("Skills"));
        Assert.Empty(practice.Problems);

        float HeightOf(string name) =>
            practice.World.Scenes.FindObject(name)!.Area is { } area ? area.ToScreen(area.Rect.Center).Y : 0;
    }

    [Fact]
    public void A_case_takes_half_the_time_while_espresso_runs()
    {
        _practice.HireFor();
        var before = SecondsOfCase();
        Use("ESPRESSO");
        Assert.Equal(before / 2, SecondsOfCase(), 0.3);

        double SecondsOfCase()
        {
            _practice.Until(() => _practice.Office().IsWorkingOnProcedure);
            var start = _practice.World.Clock.Time;
            _practice.Until(() => !_practice.Office().IsWorkingOnProcedure);
            return _practice.World.Clock.Time - start;
        }
    }

    [Fact]
    public void A_skill_that_is_limited_by_a_number_of_cases_ends_after_that_many_cases()
    {
        var paw = Skills.Find("LUCKY_PAW")!;
        paw.StaticModel.controllerType = SkillController.CHARGES;
        paw.StaticModel.value = 2;
        _practice.HireFor();
        Use("LUCKY_PAW");
        var normal = _practice.Office().GetReward() / 2;
        _practice.Until(() => paw.RemainingCharges == 1);
        Assert.Equal((0.5f, 2 * normal), (paw.RemainingEffect, _practice.Office().GetReward()));
        _practice.Until(() => !paw.IsActive);
        Assert.Equal(normal, _practice.Office().GetReward());
    }

    /// <summary>A film leads to fractions of coins, which the present and the promised amount must round in the same way.</summary>
    [Theory]
    [InlineData("LUCKY_PAW")]
    [InlineData("a film")]
    public void Furniture_raises_profits_by_the_promised_amount_even_while_a_skill_or_video_raises_them_too(string boost)
    {
        var office = _practice.Office();
        _practice.Furnish(office.Id);
        _practice.Build(office.Id, level: 2);
        if (boost == "a film") _practice.Get<VideoProfitsService>().OnProfitVideoWatched();
        else Use(boost);
        foreach (var piece in office.Improvements.GetAllImprovements().ToList())
            while (!piece.IsAtMaxLevel)
            {
                var before = Figure().value;
                var promised = Figure().elementToBonus.GetValueOrDefault(piece.staticModel.roomElementId, "0");
                _practice.Do(() => office.Improvements.CurrentTier!.LevelUpImprovement(piece.staticModel.id));
                Assert.Equal(int.Parse(before) + int.Parse(promised), int.Parse(Figure().value));
            }

        Torvane.Pax.Game.StatModel Figure() => _practice.Get<Torvane.Pax.Game.ZonesStatsService>().GetStatsForZone(office)[0];
    }

    [Fact]
    public void A_skill_that_skips_time_pays_the_promised_coins_and_is_not_repeated_after_a_restart()
    {
        _practice.HireFor();
        var money = _practice.Get<CurrencyService>().MoneyController;
        _practice.CloseMenus();
        Give("LONG_NAP");
        var spare = money.Capacity - money.GetAmount() - 250;
        money.AddAmount(spare);
        _practice.Do(() => _practice.Get<MiradorSkillMenuController>().ShowMenu());
        _practice.World.Play(1);
        Assert.Equal("In stock: 2<color=#C0353A> · the piggy bank has room for 250</color>", _practice.Game.Text("Panel/Row/Amount"));
        money.SpendAmount(spare);
        var promised = _practice.Get<ITimeWarpService>().GetAmountOfMoneyGeneratedByTimeWarp((int)Skills.Find("LONG_NAP")!.StaticModel.value);
        var before = money.GetAmount();
        Use("LONG_NAP");
        _practice.World.Play(3);
        Assert.Equal(Math.Min(before + promised, money.Capacity), money.GetAmount(), 0.01);

        Restart();
        var nap = Skills.Find("LONG_NAP")!;
        Assert.Equal((3, false), (nap.Charges, nap.IsActive));
    }

    [Fact]
    public void The_skills_menu_opens_at_the_first_skill_in_stock_or_at_the_first_of_all_if_none_is_in_stock()
    {
        var ids = Skills.Skills.Select(skill => skill.StaticModel.id).ToList();
        Assert.Equal($"{ids[0]}_SkillButton", ChosenAtOpening());
        Give(ids[2]);
        Give(ids[4]);
        Assert.Equal($"{ids[2]}_SkillButton", ChosenAtOpening());

        string? ChosenAtOpening()
        {
            _practice.CloseMenus();
            _practice.Do(() => _practice.Get<MiradorSkillMenuController>().ShowMenu());
            _practice.World.Play(1);
            return _practice.World.Scenes.FindAll<ChoiceCard>().Find(card => card.IsChosen)?.Name;
        }
    }

    /// <summary>The reasons appear and disappear while the menu is open.</summary>
    [Fact]
    public void A_skill_that_would_have_no_effect_shows_the_reason_and_can_still_be_used()
    {
        ShelterPetController? guest = null;
        var lawyers = _practice.Get<LawyersSystem>();
        _practice.CloseMenus();
        foreach (var skill in Skills.Skills) Give(skill.StaticModel.id);
        _practice.Do(() => _practice.Get<MiradorSkillMenuController>().ShowMenu());
        _practice.World.Play(1);
        Check("ESPRESSO", "Nobody works here", () => _practice.HireFor(), "");
        Check("LONG_NAP", "", () => _practice.Money.AddAmount(_practice.Money.Capacity), " · the piggy bank has room for 0");
        Check("LUCKY_PAW", " · the piggy bank has room for 0", () => _practice.Money.SpendAmount(1), " · the piggy bank has room for 1");
        Check("LUCKY_PAW", " · the piggy bank has room for 1", () => _practice.Money.SpendAmount(_practice.Money.Capacity / 2), "");
        Check("BELLY_RUB", "The garden is empty.", () => guest = Pets.AdoptionTests.Guest(_practice, "PUG_01", "(TAG_01)"), "");
        Check("BELLY_RUB", "", () => guest!.Requirements.TryLevelUp(), "The guests have all they need.");
        Check("FAMILY_PHOTO", "", () => _practice.Get<ShelterService>().RemoveShelterPet(guest!), "The garden is empty.");
        Check("COUSINS", "There is nothing to carry.", () => _practice.Build("DELIVERY_BOOTH_01"), "");
        Check("COUSINS", "", () => Fill(_practice.Room<PaxZoneController>("FOOD_AREA").Storage, "FOOD"), "");
        Check("COUSINS", "", () => lawyers.FreeLawyerFromCurrentOffice(lawyers.HiredLawyers[0]), "There is nothing to carry.");
        _practice.Press("UseSkillButton");
        _practice.Game.Press("FAMILY_PHOTO_SkillButton", thenSeconds: 0.1); // After selecting a skill himself, the player can use it at once.
        _practice.Press("UseSkillButton");
        Assert.Equal((1, 1), (Skills.Find("COUSINS")!.Charges, Skills.Find("FAMILY_PHOTO")!.Charges));

        void Check(string skill, string before, Action change, string after)
        {
            _practice.Press($"{skill}_SkillButton");
            Assert.Equal((skill, before, before == "" ? "Use it" : "Use it anyway"), (skill, Why(), Button()));
            _practice.Do(change);
            _practice.World.Play(1);
            Assert.Equal((skill, after, after == "" ? "Use it" : "Use it anyway"), (skill, Why(), Button()));
        }

        string Why() => Regex.Replace(_practice.Game.Text("Panel/Row/Amount"), "^In stock: 2\n?|<.*?>", "");
        string Button() => _practice.World.Scenes.FindObject("UseSkillButton")!.GetBelow<Label>()!.Text;
        static void Fill(ZoneStorageSubController storage, string goods) => storage.TryAddElement(goods, storage.Capacity);
    }

    [Fact]
    public void Temporary_couriers_arrive_one_by_one_and_leave_after_their_work()
    {
        _practice.Build("DELIVERY_BOOTH_01");
        Use("COUSINS");
        _practice.World.Play(0.7);
        Assert.Equal(2, TemporaryCouriers);
        _practice.World.Play(2);
        Assert.Equal((4, 4), (TemporaryCouriers, TemporaryCounters.Count));

        // All of them work at the only counter, but each stands at a place of his own.
        _practice.World.Play(20);
        var spots = TemporaryCounters.Select(counter => counter.Employee.AssociatedEmployee!.View!.Position).ToList();
        Assert.All(spots, spot =>
            Assert.All(spots.Where(other => other != spot), other => Assert.True(Vector3.Distance(spot, other) > 0.5f)));
        Assert.Equal(4, spots.Distinct().Count());

        _practice.World.Play(220);
        Assert.Equal((0, 0), (TemporaryCouriers, TemporaryCounters.Count));
        Assert.False(_practice.Game.Sees("GHOST_DELIVERY_BOOTH"));

        Use("COUSINS");
        _practice.World.Play(3);

        // In the save, the documents that they carry lie on the shelf, as far as there is room.
        _practice.Build("SHELF_MEDICINE");
        var shelf = (GeneratorZoneController)_practice.Zones.Find("SHELF_MEDICINE")!;
        shelf.Storage.TryAddElement(shelf.DocumentId, shelf.Storage.Capacity);
        TemporaryCounters[0].Storage.TryAddElement(shelf.DocumentId, 3);
        Assert.Equal(shelf.Storage.Capacity, ((PaxZonePersistentModel)shelf.Save()).storage!.storedElements[shelf.DocumentId]);

        Restart();
        _practice.World.Play(3);
        Assert.Equal(0, TemporaryCouriers);
    }

    [Fact]
    public void The_content_check_reports_skills_that_nobody_gets_or_that_never_end_or_have_no_effect_or_use_unknown_placeholders()
    {
        using var folder = new TestFolder();
        folder.Write("tables/skills.json", """
            {"NAP": {"id": "NAP", "controllerType": "INSTANT", "value": 9, "type": "TIME_WARP", "localizationKey": "NAP"},
             "TEA": {"id": "TEA", "controllerType": "TIME", "duration": 9, "localizationKey": "TEA"},
             "SPELL": {"controllerType": "CHARGES"},
             "PRIZE": {}, "REWARD": {}, "OFFER": {}, "SALE": {}}
            """);
        folder.Write("tables/improvementTiers.json", """{"T": {"prizeResource": ["gems", "consumable_PRIZE"]}}""");
        folder.Write("tables/quests.json", """{"Q": {"reward_resource": ["consumable"], "rewardExternalId": ["REWARD"]}}""");
        folder.Write("tables/inGames.json", """{"G": {"externalId": "OFFER"}, "not offered": {"externalId": "SPELL"}}""");
        folder.Write("tables/tabbitOffers.json", """{"O": {"externalId": "G"}}""");
        folder.Write("tables/salesInfo.json", """{"S": {"prizes": ["SALE"]}}""");
        folder.Write("texts/ES.json", """
            {"SKILLS": {
             "SK_NAP_DESC": "{uses} siestas traen {time} monedas.",
             "SK_TEA_DESC": "Un {bonus%} % más durante {duration}, o {time}."}}
            """);
        using var world = new World(new WorldOptions { ContentFolder = folder.FullName });
        var report = new ContentReport(world);
        report.RunAll();
        Assert.Contains("tables/skills.json:3: controllerType of SPELL is CHARGES, but must be TIME or INSTANT for the type POWER_COOKIE", report.Faults);
        Assert.Contains("tables/skills.json:2: bonus of TEA is missing, but must be above 0, or the skill has no effect", report.Faults);
        Assert.DoesNotContain(report.Faults, fault => fault.Contains(" of NAP ") || fault.Contains("This check failed"));
        Assert.Equal(["skills.json:1: Players never get NAP", "skills.json:2: Players never get TEA", "skills.json:3: Players never get SPELL"],
            report.Faults.Where(fault => fault.Contains("Players never get")).Select(fault => fault["tables/".Length..].Split(": make")[0]));
        Assert.Equal(["texts/ES.json:3: SK_TEA_DESC has the placeholder {time}, which TEA can't fill. UISkillAdapter.Fill has those that it can"],
            report.Faults.Where(fault => fault.Contains("placeholder")));
    }

    private void Give(string id) => _practice.Get<IConsumableClaimService>().ClaimConsumable(id, 2);

    private void Use(string id)
    {
        Give(id);
        using var _ = _practice.World.Loop.Enter();
        Assert.True(Skills.TryActivate(Skills.Find(id)!));
    }

    private void Restart()
    {
        _practice.World.SleepFor(60);
        _practice.World.Step(0.02f);
        _practice.Game.Until(() => !_practice.Game.IsPlaying).UntilPlaying();
    }
}
