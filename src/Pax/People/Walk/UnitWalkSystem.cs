using Pax.Engine;

namespace Torvane.Walk;

/// <summary>
/// Moves everybody who walks. The game calls <see cref="ProcessEvents"/> and then <see cref="StartJob"/> each frame. All
/// positions are worked out in one plain loop: with 2,500 walkers it takes less time than waking other threads.
/// </summary>
public sealed class UnitWalkSystem(World world, UnitWalkCache cache)
{
    public const int MAX_SIMULATENOUS_PEOPLE = 2500;

    private readonly UnitWalkController[] _units = new UnitWalkController[MAX_SIMULATENOUS_PEOPLE];
    private readonly UnitWalkSegment[] _segments = new UnitWalkSegment[MAX_SIMULATENOUS_PEOPLE];

    /// <summary>The step in which a walk began; 0 for whoever does not walk.</summary>
    private readonly long[] _activeSince = new long[MAX_SIMULATENOUS_PEOPLE];

    /// <summary>Those without a place who were sent somewhere: they stay there, and the next step ends their walk.</summary>
    private readonly LiveList<UnitWalkController> _withoutPlace = new();
    private int _segmentAssignedCounter;
    private long _step = 1;
    private double _currentTime;

    public UnitWalkCache Cache => cache;
    public bool CanCreateMoreUnits => _segmentAssignedCounter < MAX_SIMULATENOUS_PEOPLE;

    public void Initialize(float startTime) => _currentTime = startTime;
    public double GetCurrentTime() => _currentTime;

    /// <summary>Gives the unit a place in the arrays, for good. When all are taken there is none: that unit can't walk.</summary>
    public int AddNewUnit(UnitWalkController unit)
    {
        if (!CanCreateMoreUnits)
        {
            world.Log.Error("MAX SIMULTANEOUS PEOPLE achieved. It's impossible to create more");
            return UnitWalkController.NO_JOB_HANDLE;
        }
        _units[_segmentAssignedCounter] = unit;
        return _segmentAssignedCounter++;
    }

    public void SetSegment(int handle, in UnitWalkSegment segment)
    {
        if (handle != UnitWalkController.NO_JOB_HANDLE) _segments[handle] = segment;
    }

    /// <summary>Whoever is active is told when its segment ends.</summary>
    public void AddUnitActive(UnitWalkController unit)
    {
        if (unit.JobHandle == UnitWalkController.NO_JOB_HANDLE) _withoutPlace.Add(unit);
        else _activeSince[unit.JobHandle] = _step;
    }

    public void RemoveUnitActive(UnitWalkController unit)
    {
        if (unit.JobHandle == UnitWalkController.NO_JOB_HANDLE) _withoutPlace.Remove(unit);
        else _activeSince[unit.JobHandle] = 0;
    }

    /// <summary>
    /// At most one segment a walker ends: after a long frame it catches up one by one. Whoever sets off meanwhile takes part
    /// from the next time.
    /// </summary>
    public void ProcessEvents()
    {
        _step++;
        for (var i = 0; i < _segmentAssignedCounter; i++)
        {
            var isActive = _activeSince[i] != 0 && _activeSince[i] < _step;
            if (isActive && _segments[i].EndTime < _currentTime) Complete(_units[i]);
        }
        foreach (var unit in _withoutPlace)
            if (_withoutPlace.Contains(unit)) Complete(unit);
    }

    /// <summary>Whoever hears of it may fail; everybody else walks on.</summary>
    private void Complete(UnitWalkController unit)
    {
        try { unit.OnSegmentCompleted(); }
        catch (Exception exception) { world.Log.ErrorOnce(exception, "Somebody on the way"); }
    }

    public void StartJob(float deltaTime)
    {
        _currentTime += deltaTime;
        for (var i = 0; i < _segmentAssignedCounter; i++)
            if (_segments[i].inUse) Place(_units[i].VisualUnit, _segments[i]);
    }

    /// <summary>Everybody stops where they are.</summary>
    public void Reset()
    {
        for (var i = 0; i < _segmentAssignedCounter; i++)
            if (_activeSince[i] != 0) _units[i].ForceStopWalk();
        _withoutPlace.Clear();
    }

    private void Place(SceneObject unit, in UnitWalkSegment segment)
    {
        unit.Position = segment.GetPositionAt(_currentTime, out var forward);
        if (segment.isCurve && forward != default) unit.Rotation = Directions.Facing(forward);
    }
}
