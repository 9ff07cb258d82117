namespace Torvane.Pax.Economy;

/// <summary>The skills, as they are saved.</summary>
public sealed class SkillsSystemPersistentModel;
