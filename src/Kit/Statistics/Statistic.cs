namespace Torvane.Core;

/// <summary>A counter of the player, which is stored at the server.</summary>
public class Statistic(StatisticsDynamicModel data) : IModel
{
    public delegate Statistic Factory(StatisticsDynamicModel data);

    public string Id { get; set; } = data.id;
    public StatisticsDynamicModel Data { get; set; } = data;
}
