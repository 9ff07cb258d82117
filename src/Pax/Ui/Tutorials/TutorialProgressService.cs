namespace Torvane.UI;

public interface ITutorialProgressService
{
    void Complete(string tutorialId);
    bool IsCompleted(string tutorialId);
    void LoadPersistentData(TutorialsPersistentData data);
    TutorialsPersistentData GeneratePersistentData();
}

/// <summary>Guides that count as done as long as the program runs, so that a later state of the game can be looked at.</summary>
public sealed record DoneGuides(IReadOnlyList<string> Ids);

/// <summary>
/// Each guide is seen once. One that only counts as done, as all do while they are switched off, isn't saved: it comes when the game is
/// played as usual.
/// </summary>
public sealed class TutorialProgressService(DoneGuides? done = null, ITutorialSettingsRepository? settings = null) : ITutorialProgressService
{
    private List<string> _completedTutorials = [];

    public void Complete(string tutorialId)
    {
        if (!_completedTutorials.Contains(tutorialId)) _completedTutorials.Add(tutorialId);
    }

    public bool IsCompleted(string tutorialId) => _completedTutorials.Contains(tutorialId) || done?.Ids.Contains(tutorialId) == true
        || settings?.AreTutorialsDisabled() == true;

    public void LoadPersistentData(TutorialsPersistentData data) => _completedTutorials = [.. data.completedTutorials];
    public TutorialsPersistentData GeneratePersistentData() => new() { completedTutorials = _completedTutorials };
}
