namespace Torvane.Pax.Lawyers;

/// <summary>The training offers, as they are saved.</summary>
public sealed class AttributeDraftSaveModel;
