namespace Torvane.Pax.Lawyers;

/// <summary>The roster, as it is saved.</summary>
public sealed class LawyersSystemPersistentModel;
