using Pax.Engine;

namespace Torvane.Pax.Pets;

public enum eEmergenciesBoosterState { INACTIVE, DELAYED, READY, ACTIVE }

/// <summary>Help that a film brings for a while: first it is on its way, then it waits, then it helps. Times in seconds.</summary>
public sealed class EmergenciesBoosterController(EmergenciesBoosterStaticModel row, RandomSource random)
{
    private float _remainingDelayTime;

    public eEmergenciesBoosterState State { get; private set; }
    public int Duration => row.duration;
    public float RemainingActiveTime { get; private set; }

    /// <summary>How much it adds, as a fraction. So far that is only shown.</summary>
    public float BoostBonus { get; private set; }

    /// <summary>From 1 down to 0 while it helps.</summary>
    public float Progress => State == eEmergenciesBoosterState.ACTIVE ? Math.Clamp(RemainingActiveTime / Duration, 0, 1) : 0;

    /// <param name="isFirst">The first one of an emergency has times of its own.</param>
    public void SetDelayed(bool isFirst)
    {
        _remainingDelayTime = isFirst
            ? random.Int(row.minInitialDelay, row.maxInitialDelay + 1) : random.Int(row.minDelay, row.maxDelay + 1);
        BoostBonus = random.Float(row.minBoostBonus, row.maxBoostBonus);
        State = eEmergenciesBoosterState.DELAYED;
    }

    public void SetActive()
    {
        RemainingActiveTime = Duration;
        State = eEmergenciesBoosterState.ACTIVE;
    }

    public void SetInactive() => State = eEmergenciesBoosterState.INACTIVE;

    public void Tick(float deltaTime)
    {
        if (State == eEmergenciesBoosterState.DELAYED && (_remainingDelayTime -= deltaTime) <= 0) State = eEmergenciesBoosterState.READY;
        else if (State == eEmergenciesBoosterState.ACTIVE && (RemainingActiveTime -= deltaTime) <= 0) SetInactive();
    }
}

/// <summary>Offers one booster after the other, as long as an emergency runs and has clients to fetch.</summary>
public sealed class EmergenciesBoosterSystem(EmergenciesSystem emergencies, PaxGameStaticModel data, World world)
{
    private EmergenciesBoosterController? _current;
    private int _lastEmergency = -1;
    private bool _isFirst;

    /// <summary>It waits for the player.</summary>
    public event Action<EmergenciesBoosterController>? BoosterReady;

    /// <summary>None while one is only on its way.</summary>
    public EmergenciesBoosterController? CurrentBooster =>
        _current?.State is eEmergenciesBoosterState.READY or eEmergenciesBoosterState.ACTIVE ? _current : null;

    public void Initialize()
    {
        _current = null;
        _lastEmergency = -1;
        _isFirst = false;
    }

    public void Tick(float deltaTime)
    {
        if (emergencies.CurrentEmergency is not { Running: true, Model: { RemainingPatientsToFetch: > 0 } emergency })
        {
            _current?.SetInactive();
            _current = null;
            return;
        }
        if (emergency.UniqueId != _lastEmergency)
        {
            _lastEmergency = emergency.UniqueId;
            _isFirst = true;
        }
        if (_current is null) Draw();
        else Tick(_current, deltaTime);
    }

    private void Draw()
    {
        if (data.GetEmergenciesBoosterModel() is not { } row) return;
        _current = new EmergenciesBoosterController(row, world.Random);
        _current.SetDelayed(_isFirst);
        _isFirst = false;
    }

    private void Tick(EmergenciesBoosterController booster, float deltaTime)
    {
        var before = booster.State;
        booster.Tick(deltaTime);
        if (booster.State == eEmergenciesBoosterState.INACTIVE) _current = null;
        else if (booster.State == eEmergenciesBoosterState.READY && before != booster.State)
            world.Log.Tell(BoosterReady, listener => listener(booster), nameof(BoosterReady));
    }
}
