using Autofac;
using Torvane.Core;
using Torvane.Core.Game.Base.Warehouses;

namespace Torvane.Frameworks.Statistics;

/// <summary>Counters of the player that the server makes, each with a number and a text.</summary>
public interface IStatisticsProvider
{
    /// <summary>Only here: nothing is sent. A counter that the server hasn't made is an error.</summary>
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

    /// <summary>The text as it is, even an empty one.</summary>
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
