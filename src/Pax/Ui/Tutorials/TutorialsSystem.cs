using Pax.Engine;
using Torvane.Cameras;

namespace Torvane.UI;

public interface ITutorialsSystem
{
    TutorialController? ActiveTutorial { get; }
    bool IsAnyTutorialRunning { get; }
    bool IsEnabled { get; }
    void Initialize();
    void Dispose();

    /// <summary>No guide starts before this was called.</summary>
    void Enable();

    /// <summary>Starts the first of them whose time has come.</summary>
    bool TryStartTutorial(IEnumerable<string> ids);
    bool TryStartTutorial(string id);
    bool TryStartAnyTutorial();
    void CompleteActiveTutorial();

    /// <summary>What happens in the game reaches the script that waits for it.</summary>
    void SendEvent(string eventName);
}

/// <summary>
/// Starts guides when their time comes, one at a time, and notes which are done. None comes while something else leads the
/// player.
/// </summary>
public sealed class TutorialsSystem(
    World world, ITutorialControllerRepository repository, ITutorialProgressService progress, TxtCommandEngine engine,
    ITxtEventService events, ISelectService selectService, ICameraService cameraService) : ITutorialsSystem
{
    private readonly Dictionary<string, TutorialController> _controllers = [];

    [Inject] private readonly ITutorialEventsListener _listener = null!;

    public TutorialController? ActiveTutorial { get; private set; }
    public bool IsAnyTutorialRunning => ActiveTutorial is not null;
    public bool IsEnabled { get; private set; }

    public void Initialize()
    {
        foreach (var tutorial in repository.GetTutorialControllers()) _controllers.Add(tutorial.Id, tutorial);
    }

    /// <summary>A script that runs ends with the game: it comes again, from its first line.</summary>
    public void Dispose()
    {
        IsEnabled = false;
        ActiveTutorial = null;
        _controllers.Clear();
        engine.Stop();
        ReturnToGameplay();
    }

    public void Enable() => IsEnabled = true;
    public bool TryStartAnyTutorial() => TryStartTutorial(_controllers.Keys);
    public bool TryStartTutorial(IEnumerable<string> ids) => ids.Any(TryStartTutorial);

    public bool TryStartTutorial(string id)
    {
        if (!IsEnabled || IsAnyTutorialRunning || selectService.ObjectNameFilter is not null) return false;
        CompleteCompletedTutorials();
        if (progress.IsCompleted(id)) return false;
        if (!_controllers.TryGetValue(id, out var tutorial))
        {
            world.Log.Warning($"Trying to start tutorial with id: {id}, but no tutorial was found with this name");
            return false;
        }
        if (!Asks(tutorial, static one => one.ShouldStart())) return false;
        ActiveTutorial = tutorial;
        Tell(listener => listener.OnTutorialStarted(tutorial));
        engine.Launch(tutorial.Script, () => EndActiveTutorial(isDone: !engine.HasLostPlayer), id);
        return true;
    }

    public void CompleteActiveTutorial() => EndActiveTutorial(isDone: true);

    /// <summary>One that isn't done begins anew as soon as it may, as after a start of the game.</summary>
    private void EndActiveTutorial(bool isDone)
    {
        if (ActiveTutorial is not { } tutorial) return;
        if (isDone) progress.Complete(tutorial.Id);
        ActiveTutorial = null;
        if (isDone) Tell(listener => listener.OnTutorialFinished(tutorial));
        selectService.Unlock(); // The next one locks again with its first line.
        if (!TryStartAnyTutorial()) ReturnToGameplay();
    }

    public void SendEvent(string eventName)
    {
        if (IsAnyTutorialRunning) events.SendEvent(eventName);
    }

    private void CompleteCompletedTutorials()
    {
        foreach (var tutorial in _controllers.Values)
        {
            if (progress.IsCompleted(tutorial.Id) || !Asks(tutorial, static one => one.ShouldBeCompleted())) continue;
            progress.Complete(tutorial.Id);
            Tell(listener => listener.OnTutorialAutocompleted(tutorial));
        }
    }

    /// <summary>A condition that fails holds nobody up but its own guide.</summary>
    private bool Asks(TutorialController tutorial, Func<TutorialController, bool> question)
    {
        try { return question(tutorial); }
        catch (Exception exception)
        {
            world.Log.ErrorOnce(exception, tutorial.Id);
            return false;
        }
    }

    private void ReturnToGameplay()
    {
        selectService.Unlock();
        cameraService.Unlock();
        Tell(listener => listener.OnReturnToGameplay());
    }

    /// <summary>Whatever a listener does, the guide goes on.</summary>
    private void Tell(Action<ITutorialEventsListener> call)
    {
        try { call(_listener); }
        catch (Exception exception) { world.Log.Error(exception, "Tutorials"); }
    }
}
