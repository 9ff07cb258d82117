using Autofac;
using Torvane.Core;
using Torvane.Core.Game.Base.Warehouses;

namespace Torvane.Frameworks.Statistics;

/// <summary>The player's counters. Each has a number and a text. Only the server creates them.</summary>
public interface IStatisticsProvider
{
    /// <summary>
    /// Increases a counter without telling the server. A negative amount changes nothing. Throws an exception if there is no such counter.
    /// </summary>
    void AddProgress(string id, int amount);
    int GetProgressValue(string id, int defaultValue);
    string? GetProgressValueAsString(string id, string? defaultValue);
    string? GetProgressMessage(string id, string? defaultValue);
}

public sealed class StatisticsSystem(
    Statistic.Factory makeStatistic, IWarehouse<Statistic> statistics, IGameDynamicModel gameDynamicModel) : IStatisticsProvider
{
    public void AddProgress(string id, int amount)
    {
        var statistic = Find(id) ?? throw new ArgumentException(
            $"No statistic found with id {id}. Make sure it's being created by the server and loaded in the game dynamic model"
            + " during login/register.");
        statistic.Data.int_value += Math.Max(amount, 0);
    }

    public int GetProgressValue(string id, int defaultValue) => Find(id)?.Data.int_value ?? defaultValue;
    public string? GetProgressValueAsString(string id, string? defaultValue) => GetProgressMessage(id, defaultValue);

    /// <summary>Returns the counter's text, even if it is empty. The default is returned only if there is no such counter.</summary>
    public string? GetProgressMessage(string id, string? defaultValue) =>
        Find(id) is { } statistic ? statistic.Data.string_value : defaultValue;

    private Statistic? Find(string id) => statistics.Find(id)
        ?? (gameDynamicModel.GetStatistic(id) is { } data ? makeStatistic(data) : null);
}

public sealed class DIStatisticsSystemInstaller : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<StatisticsSystem>().AsSelf().As<IStatisticsProvider>().SingleInstance();
        builder.RegisterType<Statistic>();
    }
}
