namespace Torvane.UI;

public interface ITutorialProgressService
{
    void Complete(string tutorialId);
    bool IsCompleted(string tutorialId);
    void LoadPersistentData(TutorialsPersistentData data);
    TutorialsPersistentData GeneratePersistentData();
}

/// <summary>Guides that count as done from the start, so that a later state of the game can be looked at.</summary>
public sealed record DoneGuides(IReadOnlyList<string> Ids);

/// <summary>Each guide is seen once.</summary>
public sealed class TutorialProgressService(DoneGuides? done = null) : ITutorialProgressService
{
    private List<string> _completedTutorials = [.. done?.Ids ?? []];

    public void Complete(string tutorialId)
    {
        if (!IsCompleted(tutorialId)) _completedTutorials.Add(tutorialId);
    }

    public bool IsCompleted(string tutorialId) => _completedTutorials.Contains(tutorialId);

    public void LoadPersistentData(TutorialsPersistentData data) =>
        _completedTutorials = [.. data.completedTutorials.Union(done?.Ids ?? [])];

    public TutorialsPersistentData GeneratePersistentData() => new() { completedTutorials = _completedTutorials };
}
