using System.Numerics;
using Pax.Engine;
using Torvane.FSM;
using Torvane.People.Secondary;
using Torvane.Walk;

namespace Torvane.People;

/// <summary>
/// A simple view of a person, for any game. Add it to an object after its state machine. It adds an animator, a seeker and a collider if the
/// object has none.
/// </summary>
public class PeopleDefaultView : Component, IPeopleView, IPeopleAnimationEventsListener
{
    private INavigationEventsListener? _listener;
    private IPeopleAnimationEventsListener? _animationListener;
    private float _speed;

    public IFsm? Fsm { get; private set; }
    public UnitWalkController? Walk { get; private set; }
    public Animator? Animator { get; private set; }
    public Seeker? PathfindingSeeker { get; private set; }
    public SceneObject Transform => Object;
    public Vector3 Position { get => Object.Position; set => Object.Position = value; }
    public Quaternion Rotation { get => Object.Rotation; set => Object.Rotation = value; }

    /// <summary>The normal walking speed in metres per second. Each person that gets this view starts with it.</summary>
    public float MovementSpeed { get; set; } = 2;

    /// <summary>The current walking speed in metres per second, which also sets the pace of the walking animation.</summary>
    public float Speed
    {
        get => _speed;
        set
        {
            _speed = value;
            Animator?.Set(PeopleClips.WalkSpeed, value);
        }
    }

    /// <summary>The turning speed in degrees per second.</summary>
    public float RotationSpeed { get; set; } = 360;

    public bool IsMoving
    {
        get => Animator?.GetBool(PeopleClips.IsMoving) == true;
        set => Animator?.Set(PeopleClips.IsMoving, value);
    }

    public virtual void Initialize(UnitWalkSystem walkSystem)
    {
        Animator?.Reset();
        Speed = MovementSpeed;
        Walk ??= new UnitWalkController(PathfindingSeeker, this, this);
        Walk.Initialize(walkSystem);
        Fsm?.Initialize();
    }

    public virtual void Dispose() { }

    public virtual void Show() => Object.ActiveSelf = true;
    public virtual void Hide() => Object.ActiveSelf = false;
    public void ListenToNavigationEvents(INavigationEventsListener listener) => _listener = listener;
    public void StopListeningToNavigationEvents() => _listener = null;
    public void ListenToAnimationEvents(IPeopleAnimationEventsListener listener) => _animationListener = listener;
    public void StopListeningToAnimationEvents() => _animationListener = null;
    public void OnNavigationCompleted() => _listener?.OnNavigationCompleted();
    public void OnNavigationSegmentCompleted(Vector3 direction) => _listener?.OnNavigationSegmentCompleted(direction);
    public void OnNavigationError(string errorMessage) => _listener?.OnNavigationError(errorMessage);
    public void OnAnimationFinished() => _animationListener?.OnAnimationFinished();

    protected override void OnCreated()
    {
        Fsm = Object.Get<IFsm>();
        Animator = Object.Get<Animator>() ?? Object.Add<Animator>(animator => animator.Clips = PeopleClips.All);
        PathfindingSeeker = Object.Get<Seeker>() ?? Object.Add<Seeker>();
        if (Object.Get<Collider>() is null) Object.Add<Collider>(body => body.IsNoticedByVolumes = true); // So that doors open, for example.
    }
}
