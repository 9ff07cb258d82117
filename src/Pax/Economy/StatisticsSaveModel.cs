namespace Torvane.Pax.Economy;

/// <summary>The counters, as they are saved.</summary>
public sealed class StatisticsSaveModel;
