using Pax.Engine;
using Pax.Tests.Game.Start;
using Torvane.Pax.Economy;
using Torvane.Pax.Game;
using Torvane.Pax.Lawyers;
using Torvane.Pax.People;

namespace Pax.Tests.Economy;

public sealed class SkillTests : IDisposable
{
    private readonly PlayedGame _game = new PlayedGame().UntilPlaying();

    public void Dispose()
    {
        _game.Dispose();
        Assert.Empty(_game.Problems);
    }

    [Fact]
    public void Espresso_makes_lawyers_twice_as_fast_for_as_long_as_it_says_also_after_a_restart()
    {
        var espresso = Use("ESPRESSO");
        Assert.Equal(1, espresso.Charges);
        Assert.False(Do(() => Find<ISkillsSystem>().TryActivate(espresso)));
        Assert.Equal(2, Find<SkillService>().GetFactor(eSkillType.INSTANT_WORK));

        _game.World.Play(150);
        Assert.Equal(0.5f, espresso.RemainingEffect, 0.01f);
        Do(() => Find<GameSystem>().SaveGame());
        _game.World.Play(1);
        _game.World.SleepFor(60);
        _game.World.Step(0.02f);
        _game.Until(() => !_game.IsPlaying).UntilPlaying();
        Assert.Equal(90, Find<ISkillsSystem>().Find("ESPRESSO")!.RemainingTime, 3f);

        _game.World.Play(92);
        Assert.Equal(1, Find<SkillService>().GetFactor(eSkillType.INSTANT_WORK));
        Assert.Equal(1, Find<ISkillsSystem>().Find("ESPRESSO")!.Charges);
    }

    [Fact]
    public void A_long_nap_pays_what_its_text_promised_and_is_over_after_a_restart()
    {
        var office = Find<IZonesSystem>().All<OfficeRoomController>()[0];
        Do(() =>
        {
            var lawyer = Find<LawyersSystem>().CreateLawyerForDraft("DRAFT")!;
            Find<LawyersSystem>().AddLawyer(lawyer, ignoreCapacityLimit: true);
            Find<LawyersSystem>().AssignLawyerToOffice(lawyer, office);
        });
        var money = Find<CurrencyService>().MoneyController;
        var (before, promised) = (money.GetAmount(), Find<ITimeWarpService>().GetAmountOfMoneyGeneratedByTimeWarp(3600));
        Use("LONG_NAP");
        _game.World.Play(3);
        Assert.True(promised > 0);
        Assert.Equal(Math.Min(before + promised, money.Capacity), money.GetAmount(), 0.01);

        _game.World.SleepFor(60);
        _game.World.Step(0.02f);
        _game.Until(() => !_game.IsPlaying).UntilPlaying();
        var nap = Find<ISkillsSystem>().Find("LONG_NAP")!;
        Assert.Equal((1, false), (nap.Charges, nap.IsActive));
    }

    [Fact]
    public void Cousins_come_one_by_one_work_and_go_home()
    {
        var booth = Find<IZonesSystem>().All<DeliveryBoothController>().First(booth => booth.model.id == "DELIVERY_BOOTH_01");
        Do(() =>
        {
            booth.Build.LevelUp();
            booth.Build.FinishBuildingProcess();
        });
        Use("COUSINS");
        _game.World.Play(0.7);
        Assert.Equal(2, Cousins);
        _game.World.Play(2);
        Assert.Equal(4, Cousins);
        Assert.Equal(4, Find<IZonesSystem>().Find<DeliveryBoothController>(booth => booth.IsTemporary).Count);

        _game.World.Play(240);
        Assert.Equal(0, Cousins);
        Assert.Empty(Find<IZonesSystem>().Find<DeliveryBoothController>(booth => booth.IsTemporary));
        Assert.False(_game.Sees("GHOST_DELIVERY_BOOTH"));
    }

    private int Cousins => Find<EmployeesSystem>().Find<DeliveryWorkerController>(courier => courier.paxModel.temporary, includeTemporaryWorkers: true).Count;

    /// <summary>One of two.</summary>
    private SkillController Use(string id)
    {
        Do(() => Find<IConsumableClaimService>().ClaimConsumable(id, 2));
        var skill = Find<ISkillsSystem>().Find(id)!;
        Assert.True(Do(() => Find<ISkillsSystem>().TryActivate(skill)));
        return skill;
    }

    private T Find<T>() where T : notnull => _game.World.Scenes.Find("Game")!.Services!.Resolve<T>();

    private void Do(Action action)
    {
        using var _ = _game.World.Loop.Enter();
        action();
    }

    private T Do<T>(Func<T> action)
    {
        using var _ = _game.World.Loop.Enter();
        return action();
    }
}
