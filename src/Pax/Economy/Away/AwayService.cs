using Pax.Engine;
using Torvane.Core;
using Torvane.Online;

namespace Torvane.Pax.Economy;

/// <summary>What the practice did while nobody watched.</summary>
/// <param name="GameTimeElapsed">In seconds.</param>
/// <param name="MoneyBalance">No more than the vault holds.</param>
public sealed record AwaySimulationResult(int GameTimeElapsed, double MoneyBalance);

/// <summary>The time since the last save passes in one step.</summary>
public interface IAwayService
{
    /// <summary>0 for a new game, and for a save that claims to come from the future.</summary>
    int CalculateRealTimeAway();
    AwaySimulationResult SimulateGame(int seconds);
}

/// <summary>A skill lets time leap ahead, and its coins come at once.</summary>
public interface ITimeWarpService
{
    double GetAmountOfMoneyGeneratedByTimeWarp(int seconds);

    /// <param name="origin">Where the coins come from; without one, the middle of the window.</param>
    void Leap(int seconds, Area? origin);
}

public sealed class AwayService(
    Services services, IEnumerable<AwayPart> parts, IZonesSystem zones, CurrencyService currencies, ISaveService saves,
    ServerTimeController serverTime, IResourcesEffectsService effects, RestartManager restart, World world, GameSystem game)
    : IAwayService, ITimeWarpService
{
    /// <summary>
    /// When the player left, by the server's clock, until the practice has caught up; 0 while he is here. He is back some frames
    /// before the game begins anew, and a save made in them still has to count from this moment.
    /// </summary>
    public int LeftAt { get; private set; }

    /// <summary>
    /// What a long absence brought, until the player takes it. It stands in each save, so that he finds it again however the game ends.
    /// </summary>
    public double? Untaken { get; set; }

    public void Initialize()
    {
        world.App.Minimized += OnMinimized;
        restart.GoesOn += CatchUp;
    }

    public void Dispose()
    {
        world.App.Minimized -= OnMinimized;
        restart.GoesOn -= CatchUp;
    }

    public int CalculateRealTimeAway() => saves.GetPersistentModel<PaxGamePersistentModel>() is { timestamp: > 0 and var last } save
        ? Math.Max(0, serverTime.GetServerTimestamp() - (save.madeAt > 0 ? save.madeAt : last)) : 0;

    /// <summary>Boosts that ran out during the absence don't count for the income, and neither do builds that were finished in it.</summary>
    public AwaySimulationResult SimulateGame(int seconds)
    {
        Pass(GameOrder.Away, seconds);
        var income = GetProfits(seconds);
        Pass([GameOrder.Builds], seconds);
        return new AwaySimulationResult(seconds, UpToCapacity(income));
    }

    public double GetAmountOfMoneyGeneratedByTimeWarp(int seconds) => GetProfits(seconds);

    public void Leap(int seconds, Area? origin)
    {
        var income = GetProfits(seconds);
        Pass(GameOrder.Leap, seconds);
        effects.AddCurrencyAnimatedFromUiElement(eResourceType.MONEY, income, origin);
        game.SaveGame();
    }

    /// <summary>Adds to what waits for the player already, up to what the vault holds now.</summary>
    public void LeaveForPlayer(double income) => Untaken = UpToCapacity(Math.Floor((Untaken ?? 0) + income));

    /// <summary>However full the vault is now: as if the player spent all of it first.</summary>
    private double UpToCapacity(double income) =>
        currencies.MoneyController.FindRoomFor(income, freed: currencies.MoneyController.GetAmount());

    private void OnMinimized(bool isMinimized)
    {
        if (isMinimized && game.IsPlaying && LeftAt == 0) LeftAt = serverTime.GetServerTimestamp();
    }

    /// <summary>For a return after which the game goes on as it is: the time passes in place, and what was earned is paid without a word.</summary>
    private void CatchUp()
    {
        var seconds = LeftAt == 0 ? 0 : serverTime.GetServerTimestamp() - LeftAt;
        LeftAt = 0;
        if (seconds > 0 && game.IsPlaying) currencies.MoneyController.AddAmount(SimulateGame(seconds).MoneyBalance);
    }

    private void Pass(IEnumerable<string> names, float seconds)
    {
        foreach (var part in names.SelectMany(name => parts.Where(part => part.Name == name)))
            Try(() => part.Pass(services, seconds), part.Name);
    }

    /// <summary>An office with a lawyer works all the time, only slower.</summary>
    private double GetProfits(int seconds)
    {
        var sum = 0d;
        foreach (var office in zones.All<OfficeRoomController>())
            if (office is { IsBuilt: true, IsLawyerAvailable: true }) Try(() => sum += GetProfits(office, seconds), office.Id);
        return sum;
    }

    private static double GetProfits(OfficeRoomController office, int seconds)
    {
        var secondsOfCase = office.GetProcedureDuration(includeInstantJobChance: false) * office.model.template.simulationMultiplier;
        return secondsOfCase > 0 ? seconds / (double)secondsOfCase * office.GetReward() : 0;
    }

    /// <summary>What fails doesn't keep the player out of his practice.</summary>
    private void Try(Action step, string who)
    {
        try { step(); }
        catch (Exception exception) { world.Log.ErrorOnce(exception, $"{who} while the player was away"); }
    }
}
