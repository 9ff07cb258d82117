/*
 * Tests how lawyers are drafted, hired, paid, taught, moved and dismissed, by driving the systems
 * of a running Practice and reading back their state. xUnit creates a new instance of the class
 * for each test, so each test starts with its own Practice and disposes of it at the end. Tests
 * fix the outcome of random choices by changing wages, global values or static rows before they
 * act. Errors that the game logs are collected in the Problems of the practice, which some tests
 * count or expect to be empty.
 */
using Pax.Tests.Game;
using Torvane.Core.Game.Utils;

namespace Pax.Tests.Lawyers;

public sealed class LawyerTests : IDisposable
{
    private readonly Practice _practice = new();

    private LawyersSystem Lawyers => _practice.Get<LawyersSystem>();
    private LawyerDraftSystem Draft => _practice.Get<LawyerDraftSystem>();
    private LawyerHiringSystem Hiring => _practice.Get<LawyerHiringSystem>();
    private PaxGameStaticModel Data => _practice.Get<PaxGameStaticModel>();

    public void Dispose() => _practice.Dispose();

    [Fact]
    public void A_candidate_answers_only_one_offer_and_the_first_lawyer_of_a_practice_accepts_any()
    {
        // A new practice has its three candidates at once, without a call to GenerateCandidates.
        Assert.Equal(3, Draft.DraftCandidates.Count);
        var first = Draft.DraftCandidates[0];
        var second = Draft.DraftCandidates[1];
        Assert.True(first.MakeOffer(0));
        // The offer of 0 uses up her only answer, so the million that follows is refused whatever
        // she is worth.
        Assert.False(second.MakeOffer(0));
        Assert.False(second.MakeOffer(1000000));
        Assert.Equal([first.candidate], Lawyers.HiredLawyers);
    }

    /// <summary>A candidate who came at a lower reputation wants more by now, and her card must not show the old wage.</summary>
    [Fact]
    public void A_candidates_card_shows_the_wage_that_she_wants_now_and_later_the_one_she_has_accepted()
    {
        var adapter = _practice.Get<UILawyerAdapter>();
        var first = Draft.DraftCandidates[0];
        var second = Draft.DraftCandidates[1];
        // Stands for an outdated wage: the card must show the rounded first offer and not this 1.
        second.candidate.LawyerModel.baseSalary = 1;
        _practice.Get<BonusesSystem>().UpdateBonus(this, "SALARY_REDUCTION", 0.3f); // Lowers what is paid on payday, but not what she asks for.
        // The non-breaking space belongs to the expected ending, so the whole number is compared.
        // Without it, an expected 1 would also match a card that shows 11.
        Assert.EndsWith($"\u00A0{MathF.Round(adapter.GetFirstOffer(second.candidate))}", adapter.GetShortSalaryText(second.candidate));
        // An offer of 1 is accepted because nobody is hired yet. From then on the card shows this
        // accepted wage.
        Assert.True(first.MakeOffer(1));
        Assert.EndsWith("\u00A01", adapter.GetShortSalaryText(first.candidate));
    }

    /// <summary>Beginners earn so little that a step is less than one coin. The player has to see it all the same.</summary>
    [Fact]
    public void The_suggested_wage_is_always_accepted_and_the_next_lower_offer_has_a_chance_of_90_percent()
    {
        var adapter = _practice.Get<UILawyerAdapter>();
        // Candidates are drawn at random, so twenty drafts are checked instead of one.
        for (var day = 0; day < 20; day++)
        {
            foreach (var (lawyer, offer) in Draft.DraftCandidates.Select(one => (one.candidate, adapter.GetFirstOffer(one.candidate))))
            {
                var less = offer - adapter.GetLawyerSalaryOfferIncrement(lawyer);
                Assert.Equal((MathF.Ceiling(offer), 1), (lawyer.GetSalary(), Hiring.GetHiringChance(offer, lawyer)));
                // The chance is the share of the ideal wage that is offered, so one step down is a
                // tenth of that wage: for a wage of 4 the step is 0.4, and 3.6 / 4 gives 0.9.
                Assert.Equal(0.9f, Hiring.GetHiringChance(less, lawyer), 0.001f);
                // The player can't go above the suggested wage, but can return to it from one step
                // below.
                Assert.Equal((false, true),
                    (adapter.CanIncreaseCurrentSalaryOffer(lawyer, offer), adapter.CanIncreaseCurrentSalaryOffer(lawyer, less)));
                Assert.NotEqual(adapter.GetOfferText(offer), adapter.GetOfferText(less));
            }
            // Called after the inner loop has ended, because it replaces the candidates which that
            // loop walks through.
            Draft.GenerateCandidates();
        }
    }

    [Fact]
    public void Lawyers_have_different_names_and_faces_as_long_as_there_are_enough()
    {
        // Faces are compared with eight lawyers hired, names only after twelve more have joined.
        // The draft counts too, so a candidate may not resemble a hired lawyer either.
        Welcome(8);
        Assert.Distinct(All().Select(one => one.paxModel.visualId));
        Welcome(12);
        Assert.Distinct(All().Select(one => one.GetName()));

        // Evaluated anew at each call, so the second check sees the larger team.
        IEnumerable<LawyerController> All() => Lawyers.HiredLawyers.Concat(Draft.DraftCandidates.Select(one => one.candidate));

        void Welcome(int count)
        {
            for (var i = 0; i < count; i++)
            {
                // Twenty lawyers have to join whatever the capacity of the practice is. The draft
                // is renewed after each one, so that it's drawn with the grown team in place.
                Lawyers.AddLawyer(Lawyers.CreateLawyerForDraft("DRAFT")!, ignoreCapacityLimit: true);
                Draft.GenerateCandidates();
            }
        }
    }

    [Fact]
    public void New_candidates_come_when_the_time_is_up_or_the_player_watches_a_video()
    {
        // A copy, so that the comparison doesn't depend on whether the draft changes its own list.
        var before = Draft.DraftCandidates.ToList();
        Draft.TimeLeft = 100;
        Draft.Tick(99);
        Assert.Equal(before, Draft.DraftCandidates);
        // One second was left, and the tick overshoots it by far. The surplus is not carried over:
        // the countdown starts again at its full length.
        Draft.Tick(10000);
        Assert.DoesNotContain(before[0], Draft.DraftCandidates);
        Assert.Equal(Draft.GetSecondsBetweenDraftRefresh(), Draft.TimeLeft);

        before = [.. Draft.DraftCandidates];
        // With time left on the clock, only the video can be the cause of the new candidates.
        Draft.TimeLeft = 100;
        Draft.RefreshCandidatesWithVideo();
        Assert.DoesNotContain(before[0], Draft.DraftCandidates);
        Assert.Equal(Draft.MaxRefreshWithVideo - 1, Draft.LeftRefreshWithVideo);
        // The practice has no lawyer yet, so a current candidate would accept any offer. This one
        // refuses because she has been replaced.
        Assert.False(before[0].MakeOffer(1000000));
        Assert.Empty(Lawyers.HiredLawyers);
    }

    [Fact]
    public void A_candidates_ideal_salary_depends_on_her_talents_and_not_on_the_wage_in_the_save()
    {
        var lawyer = CreateCandidate("DILIGENT", "GOLDEN_PEN");
        var worth = _practice.Get<ReputationSystem>().GetBaseSalary(_practice.Get<ReputationSystem>().GetReputationLevel());
        // The ideal wage is the base salary at the present reputation level times the sum of the
        // multipliers of her talents. With a base of 100 and multipliers of 0.5 and 1 it would be
        // 150.
        Assert.Equal(worth * (Share("COMMON") + Share("RARE")), Hiring.GetLawyerIdealSalary(lawyer), 0.01);
        Assert.Equal(0.5f, Hiring.GetHiringChance(Hiring.GetLawyerIdealSalary(lawyer) / 2, lawyer), 0.001f);

        var record = (LawyerPersistentModel)lawyer.GeneratePersistentData();
        // A wage in the save that fits nothing else: if the ideal salary were read from it, the
        // restored lawyer would differ.
        record.baseSalary = 999;
        var restored = Lawyers.CreateLawyerFromPersistentModel(record)!;
        Assert.Equal(Hiring.GetLawyerIdealSalary(lawyer), Hiring.GetLawyerIdealSalary(restored));

        // Without talents and without a minimum her ideal wage is 0. The chance must then be 1 and
        // not the result of dividing 0 by 0.
        Data.globals["DOCTOR_MIN_SALARY"].intValue = 0;
        Assert.Equal(1, Hiring.GetHiringChance(0, CreateCandidate()));

        float Share(string rarity) => _practice.Get<IGlobalsSystem>().GetFloat($"{rarity}_RARITY_SALARY_MULTIPLIER");
    }

    [Fact]
    public void The_chance_that_a_lawyer_accepts_an_offer_is_shown_in_words_and_after_research_also_in_per_cent()
    {
        var adapter = _practice.Get<UILawyerAdapter>();
        var lawyer = CreateCandidate("DILIGENT");
        var offer = Hiring.GetLawyerIdealSalary(lawyer) * 0.7f;
        Assert.Equal("Chances: fair", adapter.GetHireProbabilityText(offer, lawyer));
        // Loading a record with level 1 completes the research without playing through it.
        _practice.Get<InvestigationSystem>().Find("EMP_DRAFT_ANALYSIS")!
            .LoadPersistentData(new InvestigationPersistentModel { level = 1 });
        Assert.Equal("Chances: fair (70%)", adapter.GetHireProbabilityText(offer, lawyer));
        // The first 13 characters are exactly the words, which leaves out the percentage that now
        // follows them.
        Assert.Equal("Chances: none", adapter.GetHireProbabilityText(0, lawyer)[..13]);
    }

    [Fact]
    public void A_lawyer_who_wants_a_raise_never_accepts_less_than_her_wage_and_may_make_a_higher_counter_offer()
    {
        var lawyer = _practice.HireFor();
        lawyer.LawyerModel.baseSalary = 100;
        Set("DOCTOR_MIN_SALARY", 200);
        Set("CHANCE_RENEW_SAME_SALARY", 0.5f);
        (float Offer, float Chance)[] cases = [(99, 0), (100, 0.5f), (150, 0.75f), (200, 1)];
        foreach (var (offer, chance) in cases) Assert.Equal(chance, Hiring.GetHiringChance(offer, lawyer), 0.001f);
        // The climb now starts at -1 and reaches 0 only at 150, so neither 119 nor 121 can be
        // accepted by luck. With the chance of a counter offer at 1, both answers below are
        // certain.
        Set("CHANCE_RENEW_SAME_SALARY", -1f);
        Set("CHANCE_COUNTEROFFER", 1f);
        Assert.Equal(eOfferState.REFUSED, Hiring.MakeRenewOffer(119, lawyer));
        Assert.Equal(eOfferState.COUNTEROFFER, Hiring.MakeRenewOffer(121, lawyer));
        // Tries offers from 121 to 199. From 150 on some may be accepted by chance, so the highest
        // one that still met a counter offer has to be searched for.
        var highestAnsweredOffer = Enumerable.Range(121, 79).Last(offer => Hiring.MakeRenewOffer(offer, lawyer) == eOfferState.COUNTEROFFER);
        // Her counter offer may not be lower than an offer she has just turned down, nor higher
        // than her ideal wage.
        Assert.InRange(Hiring.GetCounterOffer(lawyer), highestAnsweredOffer, 200);
        Assert.Equal(eOfferState.ACCEPTED, Hiring.MakeRenewOffer(200, lawyer));

        void Set(string id, float value)
        {
            // Fills both fields, so it doesn't matter which one a system reads. The cast cuts off
            // fractions: 0.5 becomes 0.
            Data.globals[id].floatValue = value;
            Data.globals[id].intValue = (int)value;
        }
    }

    [Fact]
    public void A_talent_that_cannot_be_generated_or_restored_is_logged_and_left_out()
    {
        var generator = _practice.Get<AttributeGenerator>();
        Assert.Empty(generator.GenerateAttributesFromDraftPrefix("NOBODY"));
        // Puts epic talents out of reach of the present reputation, so that only the common one
        // can be drawn below.
        foreach (var row in Data.attributes.Values) row.minReputationIncl += row.rarity == eRarity.EPIC ? 100 : 0;
        Assert.Single(generator.GetAttributes([2, 1], [eRarity.EPIC, eRarity.COMMON]));
        Assert.Null(generator.Restore(new AttributePersistentModel { id = "GONE" }));
        // One problem each for the unknown prefix, the unreachable rarity and the unknown id.
        Assert.Equal(3, _practice.Problems.Count);
        Assert.Empty(CreateCandidate().LawyerModel.Attributes);
    }

    [Fact]
    public void A_lawyer_never_gains_an_excluded_talent_or_loses_one_from_the_evening_school_by_chance()
    {
        AttributeStaticModel[] epic = [.. Data.attributes.Values.Where(row => row.rarity == eRarity.EPIC)];
        epic[^1].legacy = true;
        var generator = _practice.Get<AttributeGenerator>();
        // With all epic rows but the last excluded, the random draw has one possible result, even
        // though that row is marked as legacy.
        Assert.Same(epic[^1], generator.GetRandomAttribute(eRarity.EPIC, epic[..^1]));
        Assert.Null(generator.GetRandomAttribute(eRarity.EPIC, epic));

        var lesson = Data.attributes.Values.First(row => row.rarity == eRarity.TRAINING).id;
        var lawyer = CreateCandidate(lesson, "DILIGENT");
        // The lesson is protected, which leaves DILIGENT as the only talent that can be lost. The
        // second attempt finds nothing to remove and returns false.
        Assert.True(lawyer.TryRemoveRandomAttribute(out var lost));
        Assert.Equal("DILIGENT", lost.StaticModel.id);
        Assert.False(lawyer.TryRemoveRandomAttribute(out _));
        Assert.Equal(lesson, Assert.Single(lawyer.LawyerModel.Attributes).StaticModel.id);
    }

    [Fact]
    public void A_lawyer_won_as_a_prize_joins_a_full_team_and_brings_rosettes_when_she_is_dismissed()
    {
        // Room for one lawyer, yet both prizes below must join.
        Data.globals["BASE_DOCTOR_CAPACITY"].intValue = 1;
        Lawyers.CreateLawyersFromGacha(eRarity.RARE,
            [new() { json = "GACHAMID", exchangeId = "7" }, new() { json = "GACHAMID", exchangeId = "8" }]);
        Assert.Equal(2, Lawyers.HiredLawyers.Count);
        Assert.False(Draft.DraftCandidates[0].MakeOffer(1000000));
        // A refusal for lack of room doesn't use up the candidate's single answer.
        Assert.False(Draft.DraftCandidates[0].OfferReceived);

        var lawyer = Lawyers.HiredLawyers[0];
        var tokens = Lawyers.GetTokensForFiringLawyer(lawyer);
        Lawyers.FireLawyer(lawyer);
        _practice.World.Play(3);
        // Without this check, a prize worth nothing would pass the comparison below as 0 equals 0.
        Assert.True(tokens > 0);
        Assert.Equal(tokens, _practice.Get<CurrencyService>().TokensController.GetAmount());
    }

    [Fact]
    public void The_lessons_that_the_evening_school_offers_a_lawyer_stay_the_same_and_a_lesson_takes_effect_at_once()
    {
        // Allows one lesson per lawyer, which is why the second one is refused at the end.
        _practice.Get<BonusesSystem>().UpdateBonus(this, "EMPLOYEES_TRAINING_LIMIT", 1);
        var lawyer = _practice.HireFor();
        var lessons = _practice.Get<AttributeDailyDraft>();
        var offers = lessons.GetDailyAttributeUpgrades(lawyer.LawyerModel.UniqueId);
        Assert.Equal(3, offers.Count);
        Assert.Same(offers, lessons.GetDailyAttributeUpgrades(lawyer.LawyerModel.UniqueId));

        // Each lesson is drawn independently, so that some lawyers are offered the same one twice.
        Assert.Contains(Enumerable.Range(0, 40), pupil =>
            lessons.GetDailyAttributeUpgrades($"pupil {pupil}").DistinctBy(offer => offer.StaticModel).Count() < 3);

        Assert.True(Lawyers.Teach(lawyer, offers[0]));
        Assert.Equal(offers[0].Value, lawyer.GetAttributeBonus(offers[0].StaticModel.statToImprove));
        Assert.False(Lawyers.Teach(lawyer, offers[1]));
    }

    [Fact]
    public void The_lessons_that_the_evening_school_offers_a_lawyer_today_stay_the_same_if_the_game_is_killed()
    {
        using var folder = new TestFolder();
        string id;
        List<string> before;
        using (var practice = new Practice(folder.FullName))
        {
            id = practice.HireFor().LawyerModel.UniqueId;
            practice.World.Play(1);
            before = LessonsOf(practice);
            // Lets the game run on after the lessons were drawn, before the practice is closed and
            // its folder opened again.
            practice.World.Play(1);
        }
        using var next = new Practice(folder.FullName);
        Assert.Equal(before, LessonsOf(next));

        // Compares ids, since the second practice builds its own lesson objects. The list is
        // completed inside Do, so that nothing is evaluated later outside it.
        List<string> LessonsOf(Practice practice) => practice.Do(() =>
            practice.Get<AttributeDailyDraft>().GetDailyAttributeUpgrades(id).Select(lesson => lesson.UniqueID).ToList());
    }

    [Fact]
    public void Wages_are_paid_every_minute_but_never_more_than_the_practice_has()
    {
        var money = _practice.Get<CurrencyService>().MoneyController;
        var balance = _practice.Get<PaxBalanceService>();
        _practice.HireFor().LawyerModel.baseSalary = 100;
        balance.Initialize();
        var before = money.GetAmount();
        balance.Tick(59);
        Assert.Equal(before, money.GetAmount());
        // 259 seconds have passed in total, but only one wage of 100 is taken: a long tick doesn't
        // pay for each minute it spans.
        balance.Tick(200);
        Assert.Equal(before - 100, money.GetAmount());
        // A wage beyond the means of the practice: the next payday takes what is there and stops
        // at 0.
        Lawyers.HiredLawyers[0].LawyerModel.baseSalary = 100000;
        balance.Tick(60);
        Assert.Equal(0, money.GetAmount());
    }

    [Fact]
    public void A_lawyer_who_changes_offices_gets_the_new_one_a_frame_later_unless_she_is_dismissed()
    {
        _practice.Build("CONSULTATION_02");
        var old = _practice.Office();
        var next = _practice.Office("CONSULTATION_02");
        var lawyer = _practice.HireFor();
        Move();
        // Right after the call she has left the old office, and her save data already names the
        // new one. The new office itself receives her only in the steps that follow.
        Assert.Null(old.Lawyer);
        Assert.Equal("CONSULTATION_02", lawyer.GeneratePersistentData().associatedZoneId);
        _practice.World.Step(0.02f);
        _practice.World.Step(0.02f);
        Assert.Same(lawyer, next.Lawyer);

        (old, next) = (next, old);
        Move();
        // Dismissed while the move is still pending: it must neither put her in the office nor log
        // an error.
        Lawyers.FireLawyer(lawyer);
        _practice.World.Play(0.1);
        Assert.Null(next.Lawyer);
        Assert.Empty(_practice.Problems);

        void Move()
        {
            // The loop stays entered until Move returns, so the reassignment runs inside it.
            using var _ = _practice.World.Loop.Enter();
            Lawyers.ReAssignLawyerToOffice(lawyer, next);
        }
    }

    [Fact]
    public void Each_rarity_of_lawyers_has_its_colours_and_a_background_for_portraits()
    {
        foreach (var rarity in Enum.GetValues<eRarity>())
        {
            var lawyer = CreateCandidate();
            // A talent made up only to give her the rarity under test.
            lawyer.LawyerModel.AssignAttributes([new AttributeModel(new AttributeStaticModel { rarity = rarity }, "", 1)]);
            // The size itself is of no interest. Asking for it makes the game look up the picture,
            // and the check of Problems after the loop covers the result.
            _practice.World.Pictures.SizeOf(_practice.Get<UILawyerAdapter>().GetLawyerGradientImage(lawyer));
            Assert.Equal(rarity.Look().Frame, _practice.Get<IColorLibrary>().GetAssociatedColor($"{rarity}_tab".ToLowerInvariant()));
        }
        Assert.Empty(_practice.Problems);
    }

    [Fact]
    public void A_lawyer_is_dismissed_even_if_a_listener_throws()
    {
        var lawyer = _practice.HireFor();
        Lawyers.RosterChanged += () => throw new InvalidOperationException("I was asleep");
        // The listener's exception must not undo or cut short the dismissal: she has to be gone
        // from both the team and her office.
        _practice.Do(() => Lawyers.FireLawyer(lawyer));
        Assert.Empty(Lawyers.HiredLawyers);
        Assert.Null(_practice.Office().Lawyer);
        // Whatever was logged must come from the listener, so the dismissal adds no error of its
        // own.
        Assert.All(_practice.Problems, problem => Assert.Contains("I was asleep", problem));
    }

    /// <summary>
    /// Drafts a lawyer and replaces her random talents with the given ones, in order to make her
    /// worth predictable. Without arguments she has no talents at all.
    /// </summary>
    private LawyerController CreateCandidate(params string[] talents)
    {
        var lawyer = Lawyers.CreateLawyerForDraft("DRAFT")!;
        var generator = _practice.Get<AttributeGenerator>();
        lawyer.LawyerModel.AssignAttributes(talents.Select(id => generator.GenerateAttribute(Data.GetAttribute(id)!)));
        return lawyer;
    }
}
