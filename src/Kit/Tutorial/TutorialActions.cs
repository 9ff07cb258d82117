using Pax.Engine;
using Torvane.Core.Audio;
using Torvane.Online;

namespace Torvane.Core.Tutorial;

/// <summary>Something in a guide's graph. The guide stands on the same object.</summary>
public abstract class TutorialAction : StateAction
{
    protected TutorialController? Tutorial => Machine.Object.GetAbove<TutorialController>();

    protected sealed override void OnEnter()
    {
        Finish();
        if (Tutorial is { } tutorial) Do(tutorial);
        else World.Log.Error($"{this} stands in no guide");
    }

    protected abstract void Do(TutorialController tutorial);
}

public sealed class FilterInput : TutorialAction
{
    /// <summary>As it is, nothing carries this name.</summary>
    public string clickableObject = "fdsagdfhgfdhdgasd";
    public List<string> clickableWithoutCallbackObjects = [];

    protected override void Do(TutorialController tutorial)
    {
        var input = tutorial.inputModule;
        input.clickableObject = clickableObject;
        input.clickableWithoutCallbackObjects = [.. clickableWithoutCallbackObjects];
        input.onTouchUnhandled = () => Machine.SendEvent("OnTouchUnhandled");
        input.onTouchHandled = () => Machine.SendEvent("OnTouchHandled");
    }
}

public sealed class UnfilterInput : TutorialAction
{
    protected override void Do(TutorialController tutorial) => Clear(tutorial);

    internal static void Clear(TutorialController tutorial)
    {
        var input = tutorial.inputModule;
        input.clickableObject = null;
        input.clickableWithoutCallbackObjects = null;
        input.onTouchUnhandled = null;
        input.onTouchHandled = null;
    }
}

public sealed class PlaySound : TutorialAction
{
    public string soundName = "";

    [Inject] private readonly ISoundService soundService = null!;

    protected override void Do(TutorialController tutorial) => soundService.PlaySound(soundName);
}

public sealed class SetTutorialProgress : TutorialAction
{
    public int progressLevel;

    protected override void Do(TutorialController tutorial) => tutorial.SetProgress(progressLevel);
}

/// <summary>Also tells the steps that were passed over since the last time, each once.</summary>
public sealed class TrackTutorialStep : TutorialAction
{
    public int tutorialStep;

    protected override void Do(TutorialController tutorial)
    {
        for (var step = tutorial.GetTrackingProgress() + 1; step <= tutorialStep; step++)
            tutorial.analyticsProvider.SendEvent(new DesignEvent($"{step}", null, ["Tutorial", tutorial.tutorialId], 0));
        tutorial.SetTrackingProgress(tutorialStep);
    }
}

public sealed class FinishTutorial : TutorialAction
{
    internal Action? _finishCallback;

    protected override void Do(TutorialController tutorial) => DoFinishTutorial();

    internal void DoFinishTutorial()
    {
        if (Tutorial is not { } tutorial) return;
        UnfilterInput.Clear(tutorial);
        tutorial.ForgetRunning();
        tutorial.TrackTutorialCompletion();
        _finishCallback?.Invoke();
    }
}

/// <summary>Marks a state in which the guide may go on.</summary>
public class ResumableTutorialStep : TutorialAction
{
    public int tutorialStep = -1;

    public virtual bool ShouldResume() => false;
    public virtual void SkipTutorialStep() { }
    protected override void Do(TutorialController tutorial) { }
}

/// <summary>Waits until the guide has been played, if it may be.</summary>
public sealed class TaskInitTutorial : Task
{
    public TutorialController tutorial { get; set; } = null!;

    protected override void DoStart()
    {
        if (!tutorial.CanBeEnabled())
        {
            Complete();
            return;
        }
        tutorial.finishCallback = Complete;
        if (!tutorial.isRunning) tutorial.Enable();
    }

    public void StopTutorial()
    {
        tutorial.ResetTutorial();
        tutorial.Disable();
    }
}

public sealed class TaskStopAllTutorials : InstantTask
{
    protected override void Do()
    {
        foreach (var task in World.Scenes.FindAll<TaskInitTutorial>()) task.StopTutorial();
    }
}
