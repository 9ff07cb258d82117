using System.Numerics;
using Pax.Engine;

namespace Torvane.Pax.Pets;

public enum eDispatcherType { UNKNOWN, AMBULANCE, HELICOPTER }

/// <summary>A vehicle and the room where it parks.</summary>
public sealed class AmbulanceModel(PaxZoneController parking)
{
    public readonly PaxZoneController parking = parking;

    internal bool isAvailable;

    /// <summary>How many it has set off for.</summary>
    public int Load { get; set; }
    public bool Traveling { get; internal set; }
    public bool IsBuilt => parking.IsBuilt;
    public bool IsAvailable => IsBuilt && isAvailable;

    /// <summary>As the table writes it, in capitals.</summary>
    public eDispatcherType DispatcherType { get; } =
        Enum.TryParse<eDispatcherType>(parking.model.template.workerType, out var type) ? type : eDispatcherType.UNKNOWN;
}

/// <summary>A van that drives away and comes back.</summary>
public sealed class AmbulanceController(PaxZoneController parking, AmbulancesSystem system)
{
    public AmbulanceModel Model { get; } = new(parking);
    public AmbulanceAnimationSubController Animation { get; } = new(parking);

    public void Initialize()
    {
        Model.Traveling = false;
        Model.isAvailable = true;
        system.Tell(this);
    }

    public void Dispatch()
    {
        Model.isAvailable = false;
        Leave();
    }

    public void Leave()
    {
        Animation.DoLeaveAnimation();
        Model.Traveling = true;
        system.Tell(this);
    }

    public void Comeback()
    {
        Animation.DoEnterAnimation();
        Model.Traveling = false;
        Model.isAvailable = true;
        system.Tell(this);
    }

    /// <summary>It was away already when the game began.</summary>
    public void StayAway()
    {
        Animation.DoDisabledAnimation();
        Model.Traveling = true;
        Model.isAvailable = false;
    }
}

/// <summary>
/// The way out of the bay, round the block and back. The room may look new at any time: its van is where it was.
/// </summary>
public sealed class AmbulanceAnimationSubController(PaxZoneController parking)
{
    private const string Piece = "VAN";
    private const float Seconds = 2.2f, Metres = 34;

    private enum Way { Parked, Leaving, Away, Returning }

    private Way _way;
    private float _share;
    private SceneObject? _van;
    private Vector3 _home;

    public bool IsParked => _way == Way.Parked;

    public void DoLeaveAnimation()
    {
        _way = Way.Leaving;
        _share = 0;
    }

    public void DoEnterAnimation()
    {
        _way = Way.Returning;
        _share = 0;
    }

    public void DoDisabledAnimation() => _way = Way.Away;

    public void Tick(float deltaTime)
    {
        if (_way == Way.Parked) return;
        if (_way != Way.Away && (_share += deltaTime / Seconds) >= 1) _way = _way == Way.Leaving ? Way.Away : Way.Parked;
        if (!_van.Exists())
        {
            _van = parking.View?.FindPiece(Piece);
            _home = _van?.LocalPosition ?? default;
        }
        if (_van is null) return;
        _van.ActiveSelf = _way != Way.Away;
        // Slowly out and slowly in; it comes from where it doesn't look.
        _van.LocalPosition = _home + new Vector3(_way switch
        {
            Way.Leaving => -Metres * _share * _share,
            Way.Returning => Metres * (1 - _share) * (1 - _share),
            _ => 0,
        }, 0, 0);
    }
}

/// <summary>All vans, in the order in which their rooms were made.</summary>
public sealed class AmbulancesSystem(World world)
{
    private readonly List<AmbulanceController> _ambulances = [];

    [Inject] private readonly EmergenciesSystem _emergencies = null!;

    /// <summary>One has left, or is ready again.</summary>
    public event Action<AmbulanceController>? AmbulanceChanged;

    public IReadOnlyList<AmbulanceController> Ambulances => _ambulances;

    public void Initialize() => _ambulances.Clear();
    public void Dispose() => _ambulances.Clear();

    /// <summary>Vans that could leave now, of the kinds asked for; without any, all.</summary>
    public IEnumerable<AmbulanceController> GetDispatchCandidates(IReadOnlyCollection<string> requestedTypes) =>
        _ambulances.Where(van => van.Model.IsAvailable
            && (requestedTypes.Count == 0 || requestedTypes.Contains($"{van.Model.DispatcherType}")));

    /// <summary>For the emergency that runs. A helicopter flies first.</summary>
    public AmbulanceController? GetFirstAvailableDispatcher()
    {
        if (_emergencies.CurrentEmergency is { } emergency)
            return GetDispatchCandidates(emergency.Model.StaticModel.dispatchers_needed).MaxBy(van => van.Model.DispatcherType);
        world.Log.Error("There's no current emergengy, why are you requesting a dispatcher?");
        return null;
    }

    /// <summary>The practice has every kind of van that it takes, even if one is away just now.</summary>
    public bool CanDispatchEmergency(EmergencyController emergency) => emergency.Model.StaticModel.dispatchers_needed.All(
        type => _ambulances.Exists(van => van.Model.IsBuilt && $"{van.Model.DispatcherType}" == type));

    public void Tick(float deltaTime)
    {
        for (var i = 0; i < _ambulances.Count; i++) _ambulances[i].Animation.Tick(deltaTime);
    }

    public AmbulanceController CreateAmbulance(PaxZoneController parking)
    {
        var van = new AmbulanceController(parking, this);
        _ambulances.Add(van);
        return van;
    }

    public void RemoveAmbulance(AmbulanceController van) => _ambulances.Remove(van);

    internal void Tell(AmbulanceController van) =>
        world.Log.Tell(AmbulanceChanged, listener => listener(van), nameof(AmbulanceChanged));
}
