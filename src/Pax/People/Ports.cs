using Pax.Engine;
using Torvane.FSM;
using Torvane.Walk;

namespace Torvane.People.Secondary;

public interface IPeopleModelFactory { PeopleModel? CreateModel(int id, string templateId); }
public interface IPeopleControllerFactory { PeopleController? CreateController(PeopleModel model); }
public interface IPeopleAnimationEventsListener { void OnAnimationFinished(); }

public interface IPeopleViewsPoolService : IDisposable
{
    void Initialize();
    IPeopleView? Spawn(string peopleType);
    void Despawn(IPeopleView view);
}

/// <summary>What is seen of a person, lent to it while it is in the world.</summary>
public interface IPeopleView : INavigationUnit, INavigationEventsListener
{
    IFsm? Fsm { get; }
    UnitWalkController? Walk { get; }
    Animator? Animator { get; }

    /// <summary>Called each time the view is lent to a person.</summary>
    void Initialize(UnitWalkSystem walkSystem);
    void Dispose();
    void Show();
    void Hide();
    void ListenToNavigationEvents(INavigationEventsListener listener);
    void StopListeningToNavigationEvents();
    void ListenToAnimationEvents(IPeopleAnimationEventsListener animationListener);
    void StopListeningToAnimationEvents();
}
