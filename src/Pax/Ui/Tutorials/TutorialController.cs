using Torvane.Core;

namespace Torvane.UI;

/// <summary>When a guide comes, and when it counts as done without having been played.</summary>
public abstract class TutorialConditions
{
    public virtual bool ShouldBeCompleted() => false;
    public virtual bool ShouldStart() => true;
}

/// <summary>A guide: its script says what the player goes through.</summary>
public sealed class TutorialController(string id, string script, TutorialConditions? conditions)
{
    public string Id { get; } = id;
    public string Script { get; } = script;

    /// <summary>Without conditions it never comes, nor counts as done.</summary>
    public bool ShouldStart() => conditions?.ShouldStart() == true;
    public bool ShouldBeCompleted() => conditions?.ShouldBeCompleted() == true;
}

public interface ITutorialControllerRepository { IReadOnlyList<TutorialController> GetTutorialControllers(); }

public interface ITutorialSettingsRepository { bool AreTutorialsDisabled(); }

/// <summary>Everybody is guided, unless the settings of the game say otherwise.</summary>
public sealed class DefaultTutorialSettingsRepository(GameSettings settings) : ITutorialSettingsRepository
{
    public bool AreTutorialsDisabled() => settings.TUTORIAL_DISABLED;
}

public interface ITutorialEventsListener
{
    void OnTutorialStarted(TutorialController tutorial);
    void OnTutorialAutocompleted(TutorialController tutorial);
    void OnTutorialFinished(TutorialController tutorial);

    /// <summary>No guide follows: whatever a script has locked is let go.</summary>
    void OnReturnToGameplay();
}
