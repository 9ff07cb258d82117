namespace Torvane.Core;

/// <summary>A counter that the server keeps.</summary>
public class Statistic(StatisticsDynamicModel data) : IModel
{
    public delegate Statistic Factory(StatisticsDynamicModel data);

    public string Id { get; set; } = data.id;
    public StatisticsDynamicModel Data { get; set; } = data;
}
