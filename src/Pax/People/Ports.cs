using Pax.Engine;
using Torvane.FSM;
using Torvane.Walk;

namespace Torvane.People.Secondary;

/// <summary>Creates the data of a person for the people system, or returns null for an unknown template.</summary>
public interface IPeopleModelFactory { PeopleModel? CreateModel(int id, string templateId); }

/// <summary>Creates the controller that fits a person's data for the people system, or returns null if there is none.</summary>
public interface IPeopleControllerFactory { PeopleController? CreateController(PeopleModel model); }

/// <summary>Listener that is called when a person's animation has ended, or at once if it can't be played.</summary>
public interface IPeopleAnimationEventsListener { void OnAnimationFinished(); }

/// <summary>Lends people their views, and takes them back for reuse.</summary>
public interface IPeopleViewsPoolService : IDisposable
{
    void Initialize();
    IPeopleView? Spawn(string peopleType);
    void Despawn(IPeopleView view);
}

/// <summary>
/// The visible figure of a person, with state machine and animator. A pool lends it to the person while the person is in the world.
/// </summary>
public interface IPeopleView : INavigationUnit, INavigationEventsListener
{
    IFsm? Fsm { get; }
    UnitWalkController? Walk { get; }
    Animator? Animator { get; }

    /// <summary>Prepares the view for its next person. Called each time a person takes it from the pool.</summary>
    void Initialize(UnitWalkSystem walkSystem);
    void Dispose();
    void Show();
    void Hide();
    void ListenToNavigationEvents(INavigationEventsListener listener);
    void StopListeningToNavigationEvents();
    void ListenToAnimationEvents(IPeopleAnimationEventsListener animationListener);
    void StopListeningToAnimationEvents();
}
