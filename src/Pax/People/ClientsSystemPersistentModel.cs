namespace Torvane.Pax.People;

/// <summary>The clients, as they are saved.</summary>
public sealed class ClientsSystemPersistentModel;
