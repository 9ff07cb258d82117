/*
 * Plays payments with gems while the server is slow or cut off, or while the game sleeps, restarts
 * or is killed, and checks that gems and goods still match afterwards. A test starts a payment,
 * disturbs it, then compares the balance with what was delivered. Tests that span several games
 * share a TestFolder: a later Practice on it continues from what the earlier one and its server
 * stored, so they dispose one before opening the next. Expected totals build on a new account's 50
 * gems and 300 money.
 */
using Newtonsoft.Json.Linq;
using Pax.Tests.Game;
using Pax.Tests.Game.Start;
using Pax.Tests.Pets;
using Torvane.Core;

namespace Pax.Tests.Economy;

[TakesLong]
public sealed class PurchasesTests
{
    [Fact]
    public void A_purchase_with_gems_is_delivered_even_if_the_player_minimises_the_game_meanwhile()
    {
        using var practice = new Practice();
        var purse = practice.Get<CurrencyService>();
        practice.Do(() => practice.Get<PurchasesService>().SpendPremiumCurrency(
            "gems", 10, "Test", "TEST", () => purse.MoneyController.AddAmount(77)));
        practice.World.Play(0.1);
        practice.World.SleepFor(3600);
        practice.World.Play(5);
        practice.World.SleepFor(3600);
        // The game restarts after the second sleep. The test first waits for play to stop, as
        // UntilPlaying alone could return at once in the old session.
        practice.Game.Until(() => !practice.Game.IsPlaying).UntilPlaying();
        // 50 - 10 = 40 gems and 300 + 77 = 377 money; a callback that ran twice would give 454.
        // The currency service is resolved again because purse was resolved before the restart.
        Assert.Equal((40, 377), (practice.Get<CurrencyService>().Gems, practice.Money.GetAmount()));
        Assert.Empty(practice.Problems);
    }

    /// <summary>
    /// The game is killed each time after the server has taken the gems and before its answer arrives. Accounts of older versions only say in
    /// which place the wait was, and not which wait it was.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Work_that_the_player_finished_with_gems_is_over_at_the_next_start_even_if_the_game_was_killed(bool isOldAccount)
    {
        using var folder = new TestFolder();
        using (var first = new Practice(folder.FullName))
        {
            var garden = new GardenRun(first);
            garden.Open();
            first.Stars = 20;
            var guest = garden.FillBaskets()[0];
            garden.SendToCare(guest, "FOOD_AREA");
            // Care begins some time after the guest is sent. Without this wait, the save below
            // could miss the fourth job.
            first.Until(() => guest.Process.Job is not null);
            var research = first.Get<InvestigationSystem>();
            var rescue = first.Get<RescueService>();
            first.Do(() =>
            {
                first.Money.AddAmount(1000);
                first.Zones.Find("CONSULTATION_02")!.Build.LevelUp();
                research.Investigations.First(research.StartInvestigation);
                rescue.RescueAnimal(rescue.RescueSlots[0].Pet!);
            });
            first.Save();
            // In the order of Describe: build, research, rescue, care. The saved game thus holds
            // four open waits, one for each Pay below.
            Assert.Equal("True True Rescuing True", Describe(first));
        }
        SavedAccount.SetGems(folder.FullName, 500);
        Pay("end_of_research", game => game.Get<InvestigationFinishing>().FinishForGems(
            game.Get<InvestigationSystem>().Investigations.First(research => research.InProgress)));
        Pay("end_of_build", game => game.Get<UIZonesAdapter>().PurchaseInstantBuild(game.Office("CONSULTATION_02")));
        Pay("end_of_trip", game => game.Get<RescueUIAdapter>().CompleteRescueTime(game.Get<RescueService>().CurrentRescue!.Pet!));
        Pay("end_of_care", game =>
        {
            game.Get<ShelterChoicePopupController>().ShowMenu(game.Room<BaseRoomController>("FOOD_AREA"), null,
                game.Get<ShelterService>().ShelterPets.First(pet => pet.Process.Job is not null));
            game.World.Play(1);
            game.Press("ShelterFinishButton");
        });
        // The second start shows that the first one's save kept the work finished, now that the
        // purchases are closed.
        for (var start = 0; start < 2; start++)
        {
            using var last = new Practice(folder.FullName);
            last.World.Play(1);
            Assert.Equal("False False Rescued False", Describe(last));
            // The three braces close the purchase, the list and the object around it, so a closed
            // purchase earlier in the list doesn't match.
            last.Game.WaitForAccount("\"is_open\":false}}}");
            last.Save();
        }

        // Pays for one wait and ends the game before the answer. The order matters: the save
        // stores the wait as still open, the slow server holds the answer back, and the note in
        // the account proves that the payment was recorded. The next Practice on the folder then
        // has to finish the work.
        void Pay(string note, Action<Practice> pay)
        {
            using (var game = new Practice(folder.FullName))
            {
                game.CloseMenus();
                game.Save();
                game.Game.IsServerSlow = true;
                game.Do(() => pay(game));
                game.Game.WaitForAccount(note);
            }
            if (isOldAccount) SavedAccount.Change(folder.FullName, account =>
            {
                // Each purchase is a property, so First is its value. Removing an entry from that
                // inner object leaves the enumerated list unchanged.
                foreach (var purchase in account["dynamicData"]!["purchases"]!) ((JObject)purchase.First!).Remove("wait");
            });
        }

        static string Describe(Practice game) => $"{game.Zones.Find("CONSULTATION_02")!.Build.IsBuilding} " +
            $"{game.Get<InvestigationSystem>().BusyInvestigators > 0} {game.Get<RescueService>().CurrentRescue!.Status} " +
            $"{game.Get<ShelterService>().ShelterPets.Any(pet => pet.Process.Job is not null)}";
    }

    /// <summary>When the answer arrives, the next wait in the same place has begun, such as the build of the room's next level.</summary>
    [Fact]
    public void A_gem_payment_that_is_answered_late_does_not_finish_a_job_that_began_in_the_meantime()
    {
        using var practice = new Practice();
        var garden = new GardenRun(practice);
        garden.Open();
        practice.Build("MONEY_VAULT", level: 5);
        practice.Stars = 150;
        var guest = garden.FillBaskets()[0];
        var research = practice.Get<InvestigationSystem>();
        var rescue = practice.Get<RescueService>();
        var office = practice.Office();
        var question = research.Find("EMP_TRAINING_COUNT")!;
        var strays = rescue.GenerateSaveModel();
        practice.CloseMenus();

        AssertNextGoesOn(office.Build.LevelUp, () => practice.Get<UIZonesAdapter>().PurchaseInstantBuild(office),
            office.Build.FinishBuildingProcess, () => office.Build.IsBuilding);
        AssertNextGoesOn(() =>
        {
            // This runs for both starts, so the money is topped up before each research.
            practice.Money.AddAmount(practice.Money.Capacity);
            research.StartInvestigation(question);
        }, () => practice.Get<InvestigationFinishing>().FinishForGems(question),
            () => research.FinishInvestigation(question), () => question.InProgress);
        AssertNextGoesOn(() =>
        {
            // Both starts change the same save model, so a pet X is rescued first as X! and then
            // as X!!. The late answer thus meets a different pet in the same slot.
            strays.slotSaves[0].pet!.name += "!";
            rescue.LoadForTutorial(strays);
            rescue.RescueAnimal(rescue.RescueSlots[0].Pet!);
        }, () => practice.Get<RescueUIAdapter>().CompleteRescueTime(rescue.CurrentRescue!.Pet!),
            () => rescue.CompleteRescueTime(rescue.CurrentRescue!.Pet!), () => rescue.CurrentRescue!.Status == eRescueStatus.Rescuing);

        // The menu has to be open beforehand, because the payment below is just a press of its
        // button.
        practice.Do(() => practice.Get<ShelterChoicePopupController>().ShowMenu(practice.Room<BaseRoomController>("FOOD_AREA"), null, guest));
        AssertNextGoesOn(() => guest.ProcessInZone("FOOD_AREA"), () => practice.Press("ShelterFinishButton"),
            () => guest.Process.Job!.Finish(), () => guest.Process.Job is not null);
        Assert.Empty(practice.Problems);

        // Pays for a first job, ends that job by other means while the answer is held back, and
        // begins a second one in the same place before letting the answer through. The second job
        // must still be waiting afterwards. Since begin runs twice, it has to be repeatable, and
        // the delegates must look up the current job when called.
        void AssertNextGoesOn(Action begin, Action pay, Action end, Func<bool> isWaiting)
        {
            var gems = practice.Get<CurrencyService>().Gems;
            Begin();
            practice.Game.IsServerSlow = true;
            pay();
            practice.Game.WaitFor(() => practice.Game.IsAnswerOnItsWay);
            practice.Do(end);
            Begin();
            practice.Game.IsServerSlow = false;
            // The falling balance is the sign that the late answer was handled. Checking isWaiting
            // earlier would prove nothing.
            practice.Game.Until(() => practice.Get<CurrencyService>().Gems < gems);
            practice.World.Play(1);
            Assert.True(isWaiting());

            void Begin()
            {
                practice.Do(begin);
                // A guest may ask for materials before the care job exists, so waiting for
                // isWaiting alone could go on forever. The delivery then lets the job begin.
                practice.Until(() => isWaiting() || guest.Process.IsRequestingMaterials);
                practice.Do(guest.Process.OnMaterialsDelivered);
                practice.World.Play(1);
            }
        }
    }

    /// <summary>The server can't write the account for a while. Killed at any moment, the game has either the gems or the goods.</summary>
    [Fact]
    public void A_full_disk_never_leaves_the_player_with_both_the_gems_and_the_goods()
    {
        using var folder = new TestFolder();
        using var kills = new TestFolder();
        using (var game = new Practice(folder.FullName))
        {
            game.Save();
            // A directory with the name of the server's new file makes writing that file fail,
            // just as a full disk would, until it is deleted below.
            var inTheWay = $"{SavedAccount.FileIn(folder.FullName)}.new";
            game.World.Files.WaitForWrites(); // until no write is running
            Directory.CreateDirectory(inTheWay);
            game.Do(() => game.Get<PurchasesService>().SpendPremiumCurrency("gems", 10, "Test", "TEST", brings: new Goods(Goods.Skill, 1, "ESPRESSO")));
            game.World.Play(5);
            Kill();
            System.Threading.Tasks.Task<bool> saving = null!;
            game.World.Loop.Start(() => saving = game.Get<ISaveService>().Save(isForced: true));
            // The test waits for the save to end, whatever its result, since the account can't be
            // written yet.
            game.Game.WaitFor(() => saving.IsCompleted);
            // The running game already shows the purchase, although neither copy made so far may
            // contain it.
            Assert.Equal("40 gems, 1 coffee", Describe(game));
            Kill();
            Directory.Delete(inTheWay);
            game.Save();
            Kill();

            // Copies the folder as a kill at this moment would leave it. The copies are named 0, 1
            // and 2 after the number already there, which keeps them in order for the check below.
            void Kill() => TestFolder.CopyAsKilled(
                folder.FullName, Path.Combine(kills.FullName, $"{Directory.GetDirectories(kills.FullName).Length}"));
        }
        // The first two copies date from before the account could be written, so gems and goods
        // are both as before the purchase. The third has both changes: 50 - 10 = 40 gems and one
        // charge.
        Assert.Equal(["50 gems, 0 coffee", "50 gems, 0 coffee", "40 gems, 1 coffee"], Directory.GetDirectories(kills.FullName).Order().Select(killed =>
        {
            using var next = new Practice(killed);
            next.World.Play(5);
            return Describe(next);
        }));

        static string Describe(Practice game) =>
            $"{game.Get<CurrencyService>().Gems} gems, {game.Get<ISkillsSystem>().Find("ESPRESSO")!.Charges} coffee";
    }

    /// <summary>The game is killed after the server has taken the gems. Later, the server no longer lists the purchase.</summary>
    [Fact]
    public void A_team_of_builders_bought_with_gems_is_kept_if_the_game_is_killed_during_the_payment()
    {
        using var folder = new TestFolder();
        // Creates the account that SetGems changes next.
        using (var first = new Practice(folder.FullName)) first.Save();
        SavedAccount.SetGems(folder.FullName, 600);
        using (var killed = new Practice(folder.FullName))
        {
            killed.Game.IsServerSlow = true;
            killed.Do(killed.Get<PurchasesService>().PurchaseBuilderWithGems);
            // 600 - 250 = 350, so the server has taken the price while its answer is still held
            // back.
            killed.Game.WaitForAccount("\"gems\":350");
        }
        for (var start = 0; start < 2; start++)
        {
            using (var next = new Practice(folder.FullName))
            {
                var shop = next.Get<PurchasesService>();
                Assert.Equal((true, false), (shop.HasBoughtGemsBuilder, shop.HasBoughtGemsInvestigator));
                Assert.Equal(350, next.Get<CurrencyService>().Gems);
                Assert.Empty(next.Problems);
                // The second start finds an empty purchase list, so there is no closed purchase to
                // wait for.
                if (start == 0) next.Game.WaitForAccount("\"is_open\":false");
                next.Save();
            }
            // With the list emptied, the next start can know of the team only from the game's own
            // save.
            SavedAccount.Change(folder.FullName, account => account["dynamicData"]!["purchases"] = new JObject());
        }
    }

    /// <summary>The server takes the gems, but none of its three answers arrives.</summary>
    [Fact]
    public void A_player_who_pays_again_after_all_answers_got_lost_pays_only_once()
    {
        using var folder = new TestFolder();
        using (var first = new Practice(folder.FullName)) first.Save();
        SavedAccount.SetGems(folder.FullName, 600);
        using var practice = new Practice(folder.FullName);
        practice.Build("CONSULTATION_01", level: 5);
        var office = practice.Office();
        var shop = practice.Get<PurchasesService>();
        practice.Do(office.Build.LevelUp);
        var priceAtStart = practice.Get<UIZonesAdapter>().GetInstantBuildGemsCost(office);
        // The exact price is left open, but two charges of about the starting price would exceed
        // the upper bound.
        Assert.InRange(PayTwice(() => practice.Get<UIZonesAdapter>().PurchaseInstantBuild(office)), 1, priceAtStart);
        Assert.False(office.Build.IsBuilding);

        var teams = practice.Get<IBuildersService>().Builders.Count;
        Assert.Equal(250, PayTwice(shop.PurchaseBuilderWithGems));
        Assert.Equal(teams + 1, practice.Get<IBuildersService>().Builders.Count);

        // Returns the gems taken by two attempts together. The first plays 1000 frames of 0.1
        // seconds, long enough for the payment to be given up; IsPaying must be false by then, or
        // the second attempt would be refused.
        int PayTwice(Action pay)
        {
            var gems = practice.Get<CurrencyService>().Gems;
            practice.Game.IsServerSlow = true;
            practice.Do(pay);
            practice.World.Play(100, frame: 0.1f);
            Assert.False(shop.IsPaying);
            practice.Game.IsServerSlow = false;
            practice.Do(pay);
            practice.World.Play(3);
            return gems - practice.Get<CurrencyService>().Gems;
        }
    }

    /// <summary>An older server takes the gems, but doesn't record what they were for.</summary>
    [Fact]
    public void A_build_finishes_after_a_payment_with_gems_even_if_the_server_does_not_record_what_was_paid_for()
    {
        using var practice = new Practice();
        var build = practice.Office("CONSULTATION_02").Build;
        build.LevelUp();
        // The game gets answers without the purchase record, so it has to deliver from what it
        // remembers of its own request.
        practice.Game.ChangeAnswer = (_, answer) => answer.Remove("dynamicData");
        // No callback is passed: the build can end only through the goods named in brings.
        practice.Do(() => practice.Get<PurchasesService>().SpendPremiumCurrency(
            "gems", 5, "Test", "TEST", brings: new("end_of_build", 1, "CONSULTATION_02")));
        practice.World.Play(3);
        Assert.Equal((45, false), (practice.Get<CurrencyService>().Gems, build.IsBuilding));
        Assert.Empty(practice.Problems);
    }

    [Fact]
    public void A_purchase_is_saved_even_if_its_callback_throws()
    {
        using var folder = new TestFolder();
        using (var practice = new Practice(folder.FullName))
        {
            practice.CloseMenus();
            practice.Do(() => practice.Get<PurchasesService>().SpendPremiumCurrency("gems", 10, "Test", "TEST", () =>
            {
                // The money is added before the exception, so the delivery has taken effect when
                // the callback fails.
                practice.Money.AddAmount(77);
                throw new InvalidOperationException("Oops");
            }));
            practice.World.Play(3);
            Assert.Contains("Oops", Assert.Single(practice.Problems));
        }
        using var next = new Practice(folder.FullName);
        // The test never saves explicitly, so 40 gems and 377 money show that the purchase was
        // stored regardless.
        Assert.Equal((40, 377), (next.Get<CurrencyService>().Gems, next.Money.GetAmount()));
    }

    /// <summary>The player can't close the loading popup himself.</summary>
    [Fact]
    public void The_loading_popup_of_a_payment_closes_even_if_another_popup_lies_over_it()
    {
        using var practice = new Practice();
        practice.CloseMenus();
        practice.Do(() => practice.Get<PurchasesService>().SpendPremiumCurrency("gems", 10, "Test", "TEST"));
        practice.Do(() => practice.Get<GenericPopupController>().ShowMenu("News", "They can't wait.", "Yes"));
        practice.World.Play(3);
        Assert.Equal(40, practice.Get<CurrencyService>().Gems);
        practice.Press("GenericPopupConfirm");
        practice.World.Play(0.5);
        // The menus were closed at the start and the upper popup is confirmed, so an open menu
        // here would be the loading popup.
        Assert.False(practice.Get<PaxUISystem>().IsMenuOpen);
    }

    /// <summary>The game ends before the request is sent, or before its answer arrives.</summary>
    [Theory]
    [InlineData(0.02, false)]
    [InlineData(0.5, false)]
    [InlineData(0.5, true)]
    public void A_purchase_is_delivered_even_if_the_game_ends_or_restarts_during_the_payment(double seconds, bool quits)
    {
        using var folder = new TestFolder();
        using var practice = new Practice(folder.FullName);
        practice.Game.IsServerSlow = true;
        practice.Do(() => practice.Get<PurchasesService>().SpendPremiumCurrency(
            "gems", 10, "Test", "TEST", () => practice.Money.AddAmount(77)));
        practice.World.Play(seconds);
        if (quits) practice.World.App.Quit();
        else practice.Do(practice.Game.Services.Resolve<RestartManager>().Restart);
        practice.World.Play(2);
        practice.Game.IsServerSlow = false;

        // The answer comes from another thread and takes real time, so the frames are very short: otherwise the request would time out.
        var shop = practice.Game.Services.Resolve<RestartManager>();
        // At most 20,000 frames of 0.0001 seconds add up to 2 seconds of game time, while the
        // sleeps give the answer at least 20 real seconds.
        for (var frame = 0; shop.isPaying; frame++)
        {
            Assert.True(frame < 20_000, "The payment was never answered");
            Thread.Sleep(1);
            practice.World.Step(0.0001f);
        }
        while (quits && practice.World.App.IsEndHeldUp) practice.World.Step(0.01f);
        if (quits) practice.Dispose();
        else practice.Game.Until(() => !practice.Game.IsPlaying).UntilPlaying();
        Assert.Empty(practice.Problems);

        // After a restart, next and practice are the same object, and after quitting practice was
        // already disposed above. Either way Dispose runs twice and has to tolerate it.
        using var next = quits ? new Practice(folder.FullName) : practice;
        Assert.Equal((40, 377, false), (next.Get<CurrencyService>().Gems, next.Money.GetAmount(), next.Game.Sees("LoadingPopup")));
    }

    [Fact]
    public void Each_payment_with_gems_takes_them_once_and_calls_exactly_one_callback()
    {
        using var practice = new Practice();
        var shop = practice.Get<PurchasesService>();
        var answers = new List<string>();
        Spend(10);
        Spend(10);
        practice.World.Play(3);
        // The second payment is refused while the first is under way, so "failed" comes before
        // "paid" and just 10 gems are gone. TakeAll also empties the list, as the later checks
        // expect new answers alone.
        Assert.Equal((40, "failed, paid"), (practice.Get<CurrencyService>().Gems, answers.TakeAll()));
        // One gem more than the 40 left.
        Spend(41);
        practice.World.Play(1);
        Assert.Equal((40, "too few"), (practice.Get<CurrencyService>().Gems, answers.TakeAll()));
        practice.Press("NotEnoughGemsConfirm");
        practice.World.Play(1);
        Assert.True(practice.Game.Sees("ShopBuyButton_gems_1"));

        practice.CloseMenus();
        practice.IsServerCut = true;
        Spend(10);
        // 120 seconds of game time let the attempts run out. The balance stays at 40 because the
        // server was never reached.
        practice.World.Play(120, frame: 0.1f);
        Assert.Equal((40, "failed"), (practice.Get<CurrencyService>().Gems, answers.TakeAll()));
        Assert.False(practice.Game.Sees("LoadingPopup"));

        practice.IsServerCut = false;
        // Spending the exact balance is allowed and leaves 0.
        Spend(40);
        practice.World.Play(3);
        Assert.Equal((0, "paid"), (practice.Get<CurrencyService>().Gems, answers.TakeAll()));

        void Spend(int amount) => practice.Do(() => shop.SpendPremiumCurrency("gems", amount, "Test", "TEST",
            () => answers.Add("paid"), () => answers.Add("failed"), () => answers.Add("too few")));
    }
}
