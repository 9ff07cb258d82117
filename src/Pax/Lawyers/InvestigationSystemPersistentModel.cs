namespace Torvane.Pax.Lawyers;

/// <summary>Research, as it is saved.</summary>
public sealed class InvestigationSystemPersistentModel;
