using Pax.Engine;
using Torvane.Pools;
using Torvane.Walk;

namespace Torvane.Pax.People;

/// <summary>What a look brings besides its figure: whom it suits, and the points where signs and animals go.</summary>
public sealed class PaxPeopleVisualData : Component
{
    public ePaxPeopleGender Gender { get; init; }
    public SceneObject AlertTransform { get; init; } = null!;

    /// <summary>Where an animal walks at heel, where it waits while its person sits, and where one is carried.</summary>
    public SceneObject PetSlotTransform { get; init; } = null!;
    public SceneObject PetFeetTransform { get; init; } = null!;
    public SceneObject PetHandsTransform { get; init; } = null!;
}

/// <summary>Somebody in the city, lent out again and again: the machine and the legs stay, the look changes.</summary>
public sealed class PaxPeopleView : PeopleDefaultView
{
    private PrefabCollectionLoader? _visual;
    private string _ownName = "";
    private bool _isDisguised;

    [Inject] private readonly PeopleLooks _looks = null!;

    public ePaxPeopleType PeopleType { get; init; }
    public PaxPeopleVisualData? VisualData { get; private set; }

    /// <summary>Degrees a second, before anything makes them faster.</summary>
    public float BaseRotationSpeed { get; private set; }

    public override void Initialize(UnitWalkSystem walkSystem)
    {
        BaseRotationSpeed = RotationSpeed;
        base.Initialize(walkSystem);
    }

    /// <summary>A guide may have given it a name of his own; the next one to have it is somebody else.</summary>
    public override void Dispose()
    {
        Object.Name = _ownName;
        Show();
        if (_isDisguised) _visual?.Dispose();
        if (_isDisguised)
        {
            _visual = null;
            _isDisguised = false;
        }
        RotationSpeed = BaseRotationSpeed;
        Walk?.Dispose();
        Fsm?.Disable();
    }

    public void ShowVisual(string suffix)
    {
        _visual ??= _looks.CreateLoader(PeopleType, Object);
        VisualData = _visual.Load(suffix)?.Get<PaxPeopleVisualData>();
    }

    /// <summary>Looks like one of another kind, until somebody else gets the view.</summary>
    public void ChangeSkinType(ePaxPeopleType type, string suffix)
    {
        _visual?.Dispose();
        _visual = _looks.CreateLoader(type, Object);
        _isDisguised = true;
        ShowVisual(suffix);
    }

    /// <summary>Only what is seen of them: their machine goes on.</summary>
    public override void Show() => VisualData?.Object.ActiveSelf = true;
    public override void Hide() => VisualData?.Object.ActiveSelf = false;

    protected override void OnCreated()
    {
        base.OnCreated();
        _ownName = Name;
        // Guests can be tapped.
        if (PeopleType == ePaxPeopleType.SHELTER_PET) Object.Layer = Game.City.CityZone.TapLayer;
    }
}
