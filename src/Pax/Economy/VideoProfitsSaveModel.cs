namespace Torvane.Pax.Economy;

/// <summary>The boost that videos gave, as it is saved.</summary>
public sealed class VideoProfitsSaveModel;
