using Pax.Engine;
using Torvane.FSM;
using Torvane.Online;
using Torvane.UI;

namespace Torvane.Core.Tutorial;

/// <summary>Something on a guide's object that may forbid it.</summary>
public interface ITutorialCondition { bool CanEnableTutorial(); }

/// <summary>
/// A guide that is a state machine. The server knows how far the player came; after an interruption it goes on in a state that
/// holds a step to resume at.
/// </summary>
public sealed class TutorialController : Component
{
    public const int COMPLETED_PROGRESS_LEVEL = 100000;

    [Inject] private readonly UserModel userModel = null!;
    [Inject] internal readonly FilteredInputModule inputModule = null!;
    [Inject] internal readonly IAnalyticsProvider analyticsProvider = null!;
    [Inject] private readonly IGameDynamicModel gameDynamicModel = null!;
    [Inject] private readonly CallFactory callFactory = null!;
    [Inject] private readonly GameSettings _gameSettings = null!;
    [Inject] private readonly IPointerServiceAdapter _hands = null!;

    public Fsm? fsm { get; set; }
    public string tutorialId { get; set; } = "";
    public bool isRunning { get; private set; }
    public Action? finishCallback { get; set; }

    internal string progressId => $"tutorial_{tutorialId}";
    private string trackingProgressId => $"tutorial_track_{tutorialId}";

    public bool CanBeEnabled() => fsm is not null && !(World.App.IsDevelopment && _gameSettings.TUTORIAL_DISABLED)
        && Object.Components.OfType<ITutorialCondition>().FirstOrDefault()?.CanEnableTutorial() != false
        && !IsTutorialCompleted();

    public bool IsTutorialCompleted() => GetProgress() == COMPLETED_PROGRESS_LEVEL;
    public int GetProgress() => LevelOf(progressId);
    public int GetTrackingProgress() => LevelOf(trackingProgressId);

    /// <summary>A guide without a state to resume at counts as played.</summary>
    public void Enable()
    {
        if (isRunning || fsm is null) return;
        foreach (var end in ActionsOf<FinishTutorial>()) end._finishCallback = OnFinished;
        if (FindStepToResume() is not { } step)
        {
            if (SetProgress(COMPLETED_PROGRESS_LEVEL)) TrackTutorialCompletion();
            finishCallback?.Invoke();
            return;
        }
        isRunning = true;
        userModel.isTutorialRunning = true;
        userModel.currentTutorialId = tutorialId;
        fsm.EnableAt(fsm.Graph.States.First(state => state.Actions.Contains(step)).Name);
    }

    /// <summary>One that is broken off lets go of the player's taps, and tells whoever waits for its end.</summary>
    public void Disable()
    {
        if (userModel.currentTutorialId == tutorialId) ForgetRunning();
        if (!isRunning)
        {
            fsm?.Disable();
            return;
        }
        UnfilterInput.Clear(this);
        OnFinished();
    }

    public void ResetTutorial() { }

    /// <summary>All steps from the one to resume at on are passed over.</summary>
    public void SkipTutorial()
    {
        if (FindStepToResume() is not { } first) return;
        foreach (var step in ActionsOf<ResumableTutorialStep>())
            if (step.tutorialStep >= first.tutorialStep) step.SkipTutorialStep();
        ActionsOf<FinishTutorial>().FirstOrDefault()?.DoFinishTutorial();
    }

    /// <summary>It only grows. False when the server knows as much already.</summary>
    public bool SetProgress(int progressLevel)
    {
        var known = GetProgress();
        return known != COMPLETED_PROGRESS_LEVEL && (progressLevel == COMPLETED_PROGRESS_LEVEL || known < progressLevel)
            && Send(progressId, progressLevel);
    }

    public bool SetTrackingProgress(int progressLevel) =>
        GetTrackingProgress() < progressLevel && Send(trackingProgressId, progressLevel);

    public void TrackTutorialCompletion() => analyticsProvider.SendEvent(new TutorialCompletionEvent(tutorialId));

    internal void ForgetRunning()
    {
        userModel.isTutorialRunning = false;
        userModel.currentTutorialId = null;
    }

    private void OnFinished()
    {
        isRunning = false;
        fsm?.Disable();
        _hands.HidePointers(static () => { });
        finishCallback?.Invoke();
    }

    private ResumableTutorialStep? FindStepToResume() =>
        ActionsOf<ResumableTutorialStep>().Where(step => step.ShouldResume()).MinBy(step => step.tutorialStep);

    private IEnumerable<T> ActionsOf<T>() => fsm?.Graph.States.SelectMany(state => state.Actions).OfType<T>() ?? [];
    private int LevelOf(string id) => gameDynamicModel.GetProgressByTemplateId(id)?.currentLevel ?? -1;

    private bool Send(string chapter, int level)
    {
        var call = callFactory.Create<CallProgressSet>();
        call.chapter = chapter;
        call.currentLevel = level;
        call.Call();
        return true;
    }
}
