namespace Torvane.UI;

/// <summary>Which guides are done, in their order, as it is saved.</summary>
public sealed class TutorialsPersistentData
{
    /// <summary>Always empty; older saves know it.</summary>
    public Dictionary<string, int> tutorialsSteps = [];
    public List<string> completedTutorials = [];
}
