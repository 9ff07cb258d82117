using Pax.Tests.Game;
using Torvane.Core;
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
    public void Candidates_are_there_at_once_and_each_listens_to_one_offer_the_first_of_all_to_any()
    {
        Assert.Equal(3, Draft.DraftCandidates.Count);
        var first = Draft.DraftCandidates[0];
        var second = Draft.DraftCandidates[1];
        Assert.True(first.MakeOffer(0));
        Assert.False(second.MakeOffer(0));
        Assert.False(second.MakeOffer(1000000));
        Assert.Equal([first.candidate], Lawyers.HiredLawyers);
    }

    /// <summary>She has come while nobody knew the practice: her card doesn't promise what she no longer accepts.</summary>
    [Fact]
    public void A_card_tells_what_a_candidate_wants_by_now_and_what_she_earns_once_she_is_hired()
    {
        var (adapter, (first, second)) = (_practice.Get<UILawyerAdapter>(), (Draft.DraftCandidates[0], Draft.DraftCandidates[1]));
        second.candidate.LawyerModel.baseSalary = 1;
        _practice.Get<BonusesSystem>().UpdateBonus(this, "SALARY_REDUCTION", 0.3f); // Taken off each payday, not off what she asks for.
        Assert.EndsWith($"\u00A0{MathF.Round(adapter.GetFirstOffer(second.candidate))}", adapter.GetShortSalaryText(second.candidate));
        Assert.True(first.MakeOffer(1));
        Assert.EndsWith("\u00A01", adapter.GetShortSalaryText(first.candidate));
    }

    /// <summary>Beginners ask for so few coins that a step is less than one.</summary>
    [Fact]
    public void The_card_asks_for_what_is_surely_accepted_and_each_step_below_is_a_tenth_that_can_be_seen()
    {
        var adapter = _practice.Get<UILawyerAdapter>();
        for (var day = 0; day < 20; day++)
        {
            foreach (var (lawyer, offer) in Draft.DraftCandidates.Select(one => (one.candidate, adapter.GetFirstOffer(one.candidate))))
            {
                var less = offer - adapter.GetLawyerSalaryOfferIncrement(lawyer);
                Assert.Equal((MathF.Ceiling(offer), 1), (lawyer.GetSalary(), Hiring.GetHiringChance(offer, lawyer)));
                Assert.Equal(0.9f, Hiring.GetHiringChance(less, lawyer), 0.001f);
                Assert.Equal((false, true),
                    (adapter.CanIncreaseCurrentSalaryOffer(lawyer, offer), adapter.CanIncreaseCurrentSalaryOffer(lawyer, less)));
                Assert.NotEqual(adapter.GetOfferText(offer), adapter.GetOfferText(less));
            }
            Draft.GenerateCandidates();
        }
    }

    [Fact]
    public void No_two_lawyers_have_the_same_name_nor_the_same_face_as_long_as_there_are_others()
    {
        Welcome(8);
        Assert.Distinct(All().Select(one => one.paxModel.visualId));
        Welcome(12);
        Assert.Distinct(All().Select(one => one.GetName()));

        IEnumerable<LawyerController> All() => Lawyers.HiredLawyers.Concat(Draft.DraftCandidates.Select(one => one.candidate));

        void Welcome(int count)
        {
            for (var i = 0; i < count; i++)
            {
                Lawyers.AddLawyer(Lawyers.CreateLawyerForDraft("DRAFT")!, ignoreCapacityLimit: true);
                Draft.GenerateCandidates();
            }
        }
    }

    [Fact]
    public void New_candidates_come_when_their_time_is_up_and_for_a_video()
    {
        var before = Draft.DraftCandidates.ToList();
        Draft.TimeLeft = 100;
        Draft.Tick(99);
        Assert.Equal(before, Draft.DraftCandidates);
        Draft.Tick(10000);
        Assert.DoesNotContain(before[0], Draft.DraftCandidates);
        Assert.Equal(Draft.GetSecondsBetweenDraftRefresh(), Draft.TimeLeft);

        before = [.. Draft.DraftCandidates];
        Draft.TimeLeft = 100;
        Draft.RefreshCandidatesWithVideo();
        Assert.DoesNotContain(before[0], Draft.DraftCandidates);
        Assert.Equal(Draft.MaxRefreshWithVideo - 1, Draft.LeftRefreshWithVideo);
        Assert.False(before[0].MakeOffer(1000000));
        Assert.Empty(Lawyers.HiredLawyers);
    }

    [Fact]
    public void What_a_lawyer_is_worth_follows_her_gifts_and_a_restart_makes_no_candidate_dearer()
    {
        var lawyer = With("DILIGENT", "GOLDEN_PEN");
        var worth = _practice.Get<ReputationSystem>().GetBaseSalary(_practice.Get<ReputationSystem>().GetReputationLevel());
        Assert.Equal(worth * (Share("COMMON") + Share("RARE")), Hiring.GetLawyerIdealSalary(lawyer), 0.01);
        Assert.Equal(0.5f, Hiring.GetHiringChance(Hiring.GetLawyerIdealSalary(lawyer) / 2, lawyer), 0.001f);

        var record = (LawyerPersistentModel)lawyer.GeneratePersistentData();
        record.baseSalary = 999;
        var restored = Lawyers.CreateLawyerFromPersistentModel(record)!;
        Assert.Equal(Hiring.GetLawyerIdealSalary(lawyer), Hiring.GetLawyerIdealSalary(restored));

        Data.globals["DOCTOR_MIN_SALARY"].intValue = 0;
        Assert.Equal(1, Hiring.GetHiringChance(0, With()));

        float Share(string rarity) => _practice.Get<IGlobalsSystem>().GetFloat($"{rarity}_RARITY_SALARY_MULTIPLIER");
    }

    [Fact]
    public void Chances_are_told_in_words_and_as_a_number_to_whoever_reads_faces()
    {
        var adapter = _practice.Get<UILawyerAdapter>();
        var lawyer = With("DILIGENT");
        var offer = Hiring.GetLawyerIdealSalary(lawyer) * 0.7f;
        Assert.Equal("Chances: fair", adapter.GetHireProbabilityText(offer, lawyer));
        _practice.Get<InvestigationSystem>().Find("EMP_DRAFT_ANALYSIS")!
            .LoadPersistentData(new InvestigationPersistentModel { level = 1 });
        Assert.Equal("Chances: fair (70%)", adapter.GetHireProbabilityText(offer, lawyer));
        Assert.Equal("Chances: none", adapter.GetHireProbabilityText(0, lawyer)[..13]);
    }

    [Fact]
    public void Whoever_works_here_wants_no_less_than_now_and_answers_a_close_offer()
    {
        var lawyer = _practice.HireFor();
        lawyer.LawyerModel.baseSalary = 100;
        Set("DOCTOR_MIN_SALARY", 200);
        Set("CHANCE_RENEW_SAME_SALARY", 0.5f);
        (float Offer, float Chance)[] cases = [(99, 0), (100, 0.5f), (150, 0.75f), (200, 1)];
        foreach (var (offer, chance) in cases) Assert.Equal(chance, Hiring.GetHiringChance(offer, lawyer), 0.001f);
        Assert.Equal(150, Hiring.GetCounterOffer(lawyer));

        Set("CHANCE_RENEW_SAME_SALARY", -1f);
        Set("CHANCE_COUNTEROFFER", 1f);
        Assert.Equal(eOfferState.REFUSED, Hiring.MakeRenewOffer(119, lawyer));
        Assert.Equal(eOfferState.COUNTEROFFER, Hiring.MakeRenewOffer(121, lawyer));
        Assert.Equal(eOfferState.ACCEPTED, Hiring.MakeRenewOffer(200, lawyer));

        void Set(string id, float value)
        {
            Data.globals[id].floatValue = value;
            Data.globals[id].intValue = (int)value;
        }
    }

    [Fact]
    public void What_can_t_be_drawn_or_is_no_longer_known_is_logged_and_missing()
    {
        var generator = _practice.Get<AttributeGenerator>();
        Assert.Empty(generator.GenerateAttributesFromDraftPrefix("NOBODY"));
        foreach (var row in Data.attributes.Values) row.minReputationIncl += row.rarity == eRarity.EPIC ? 100 : 0;
        Assert.Single(generator.GetAttributes([2, 1], [eRarity.EPIC, eRarity.COMMON]));
        Assert.Null(generator.Restore(new AttributePersistentModel { id = "GONE" }));
        Assert.Equal(3, _practice.Problems.Count);
        Assert.Empty(With().LawyerModel.Attributes);
    }

    [Fact]
    public void Life_gives_any_gift_of_a_rarity_and_takes_none_that_was_learned()
    {
        AttributeStaticModel[] epic = [.. Data.attributes.Values.Where(row => row.rarity == eRarity.EPIC)];
        epic[^1].legacy = true;
        var generator = _practice.Get<AttributeGenerator>();
        Assert.Same(epic[^1], generator.GetRandomAttribute(eRarity.EPIC, epic[..^1]));
        Assert.Null(generator.GetRandomAttribute(eRarity.EPIC, epic));

        var lesson = Data.attributes.Values.First(row => row.rarity == eRarity.TRAINING).id;
        var lawyer = With(lesson, "DILIGENT");
        Assert.True(lawyer.TryRemoveRandomAttribute(out var lost));
        Assert.Equal("DILIGENT", lost.StaticModel.id);
        Assert.False(lawyer.TryRemoveRandomAttribute(out _));
        Assert.Equal(lesson, Assert.Single(lawyer.LawyerModel.Attributes).StaticModel.id);
    }

    [Fact]
    public void Whoever_came_as_a_prize_ignores_the_limit_and_leaves_rosettes_behind()
    {
        Data.globals["BASE_DOCTOR_CAPACITY"].intValue = 1;
        Lawyers.CreateLawyersFromGacha(eRarity.RARE,
            [new() { json = "GACHAMID", exchangeId = "7" }, new() { json = "GACHAMID", exchangeId = "8" }]);
        Assert.Equal(2, Lawyers.HiredLawyers.Count);
        Assert.False(Draft.DraftCandidates[0].MakeOffer(1000000));
        Assert.False(Draft.DraftCandidates[0].OfferReceived);

        var lawyer = Lawyers.HiredLawyers[0];
        var tokens = Lawyers.GetTokensForFiringLawyer(lawyer);
        Lawyers.FireLawyer(lawyer);
        _practice.World.Play(3);
        Assert.True(tokens > 0);
        Assert.Equal(tokens, _practice.Get<CurrencyService>().TokensController.GetAmount());
    }

    [Fact]
    public void Lessons_stay_for_the_day_and_whoever_learns_one_is_better_at_once()
    {
        _practice.Get<BonusesSystem>().UpdateBonus(this, "EMPLOYEES_TRAINING_LIMIT", 1);
        var lawyer = _practice.HireFor();
        var lessons = _practice.Get<AttributeDailyDraft>();
        var offers = lessons.GetDailyAttributeUpgrades(lawyer.LawyerModel.UniqueId);
        Assert.Equal(3, offers.Count);
        Assert.Same(offers, lessons.GetDailyAttributeUpgrades(lawyer.LawyerModel.UniqueId));

        // Each is a draw of its own.
        Assert.Contains(Enumerable.Range(0, 40), pupil =>
            lessons.GetDailyAttributeUpgrades($"pupil {pupil}").DistinctBy(offer => offer.StaticModel).Count() < 3);

        Assert.True(Lawyers.Teach(lawyer, offers[0]));
        Assert.Equal(offers[0].Value, lawyer.GetAttributeBonus(offers[0].StaticModel.statToImprove));
        Assert.False(Lawyers.Teach(lawyer, offers[1]));
    }

    [Fact]
    public void Whoever_kills_the_game_over_todays_lessons_finds_the_same_ones()
    {
        using var folder = new TestFolder();
        string id;
        List<string> before;
        using (var practice = new Practice(folder.FullName))
        {
            id = practice.HireFor().LawyerModel.UniqueId;
            practice.World.Play(1);
            before = LessonsOf(practice);
            practice.World.Play(1);
        }
        using var next = new Practice(folder.FullName);
        Assert.Equal(before, LessonsOf(next));

        List<string> LessonsOf(Practice practice) => practice.Do(() =>
            practice.Get<AttributeDailyDraft>().GetDailyAttributeUpgrades(id).Select(lesson => lesson.UniqueID).ToList());
    }

    [Fact]
    public void Salaries_are_paid_every_minute_and_take_no_more_than_there_is()
    {
        var money = _practice.Get<CurrencyService>().MoneyController;
        var balance = _practice.Get<PaxBalanceService>();
        _practice.HireFor().LawyerModel.baseSalary = 100;
        balance.Initialize();
        var before = money.GetAmount();
        balance.Tick(59);
        Assert.Equal(before, money.GetAmount());
        balance.Tick(200);
        Assert.Equal(before - 100, money.GetAmount());
        Lawyers.HiredLawyers[0].LawyerModel.baseSalary = 100000;
        balance.Tick(60);
        Assert.Equal(0, money.GetAmount());
    }

    [Fact]
    public void Whoever_moves_is_in_the_new_office_one_frame_later_unless_she_was_dismissed()
    {
        _practice.Build("CONSULTATION_02");
        var old = _practice.Office();
        var next = _practice.Office("CONSULTATION_02");
        var lawyer = _practice.HireFor();
        Move();
        Assert.Null(old.Lawyer);
        Assert.Equal("CONSULTATION_02", lawyer.GeneratePersistentData().associatedZoneId);
        _practice.World.Step(0.02f);
        _practice.World.Step(0.02f);
        Assert.Same(lawyer, next.Lawyer);

        (old, next) = (next, old);
        Move();
        Lawyers.FireLawyer(lawyer);
        _practice.World.Play(0.1);
        Assert.Null(next.Lawyer);
        Assert.Empty(_practice.Problems);

        void Move()
        {
            using var _ = _practice.World.Loop.Enter();
            Lawyers.ReAssignLawyerToOffice(lawyer, next);
        }
    }

    [Fact]
    public void Each_rarity_has_its_colours_and_its_portrait()
    {
        foreach (var rarity in Enum.GetValues<eRarity>())
        {
            var lawyer = With();
            lawyer.LawyerModel.AssignAttributes([new AttributeModel(new AttributeStaticModel { rarity = rarity }, "", 1)]);
            _practice.World.Pictures.SizeOf(_practice.Get<UILawyerAdapter>().GetLawyerGradientImage(lawyer));
            Assert.Equal(rarity.Look().Frame, _practice.Get<IColorLibrary>().GetAssociatedColor($"{rarity}_tab".ToLowerInvariant()));
        }
        Assert.Empty(_practice.Problems);
    }

    [Fact]
    public void Whoever_fails_to_hear_that_she_leaves_doesn_t_keep_her()
    {
        var lawyer = _practice.HireFor();
        Lawyers.RosterChanged += () => throw new InvalidOperationException("I was asleep");
        _practice.Do(() => Lawyers.FireLawyer(lawyer));
        Assert.Empty(Lawyers.HiredLawyers);
        Assert.Null(_practice.Office().Lawyer);
        Assert.All(_practice.Problems, problem => Assert.Contains("I was asleep", problem));
    }

    /// <summary>A candidate with exactly these gifts.</summary>
    private LawyerController With(params string[] gifts)
    {
        var lawyer = Lawyers.CreateLawyerForDraft("DRAFT")!;
        var generator = _practice.Get<AttributeGenerator>();
        lawyer.LawyerModel.AssignAttributes(gifts.Select(id => generator.GenerateAttribute(Data.GetAttribute(id)!)));
        return lawyer;
    }
}
