namespace Torvane.Pax.People;

/// <summary>The helpers, as they are saved.</summary>
public sealed class ManagerServicePersistentModel;
