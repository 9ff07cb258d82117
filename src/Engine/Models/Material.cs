namespace Pax.Engine;

/// <summary>What a part of a single copy can wear instead of its own colours. It covers them as far as its opacity says.</summary>
public sealed record Material(string Name, Color Color);
