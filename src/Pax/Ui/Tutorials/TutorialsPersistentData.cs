namespace Torvane.UI;

/// <summary>Which guides are done, as it is saved.</summary>
public sealed class TutorialsPersistentData;
