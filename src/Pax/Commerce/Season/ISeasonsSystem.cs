namespace Torvane.Pax.Commerce;

/// <summary>Knows the season that runs.</summary>
public interface ISeasonsSystem { SeasonStaticModel? CurrentSeason { get; } }
