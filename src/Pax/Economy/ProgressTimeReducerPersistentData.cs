namespace Torvane.Pax.Economy;

/// <summary>The videos watched for less waiting, as they are saved.</summary>
public sealed class ProgressTimeReducerPersistentData;
