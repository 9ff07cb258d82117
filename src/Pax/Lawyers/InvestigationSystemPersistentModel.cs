namespace Torvane.Pax.Lawyers;

/// <summary>The research, as it is saved.</summary>
public sealed class InvestigationSystemPersistentModel;
