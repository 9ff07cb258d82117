using Pax.Engine;
using Torvane.Online;
using static Torvane.Globals.MiradorGlobalsConstants;

namespace Torvane.Pax.Lawyers;

/// <summary>How far the day's events are, as they would be saved.</summary>
public sealed class DoctorEventsPersistentModel
{
    public int day;
    public int dailyEventsAmount;

    /// <summary>In seconds of the server's clock; −1 while it is not set.</summary>
    public int nextEventTimestamp = -1;
}

/// <summary>
/// Now and then something happens to a lawyer, a few times a day, and only while the player looks at the city. It takes part in the
/// game once <see cref="DoctorEventsModuleInstaller"/> is handed to its start; players don't have it.
/// </summary>
public sealed class DoctorEventsSystem(
    DoctorEventsGenerateService generator, DoctorEventsSynchronizer synchronizer, IGlobalsSystem globals, ISessionService sessions,
    ServerTimeController serverTime, World world)
{
    private readonly List<int> _sessionDoctorIds = [];
    private int _day, _dayEventsCount, _nextEventTimestamp;
    private bool _eventSyncing;
    private float _remainingSynchronizeDelay;

    public bool HasPendingEvent => serverTime.GetServerTimestamp() >= _nextEventTimestamp;

    /// <summary>Lets one more happen than the limit says.</summary>
    public bool CanGenerateDailyEvents
    {
        get
        {
            var today = sessions.GetDaysSinceFirstSession();
            if (today > _day)
            {
                _day = today;
                _dayEventsCount = 0;
            }
            var share = globals.GetFloat(DOCTOR_EVENTS_MAX_PER_DAY_MULTIPLIER);
            return _dayEventsCount <= MathF.Ceiling(share * generator.HiredDoctorsCount);
        }
    }

    public void Initialize()
    {
        WaitLong();
        _eventSyncing = false;
        _day = sessions.GetDaysSinceFirstSession();
    }

    public void Tick(float deltaTime)
    {
        if (!HasPendingEvent || !synchronizer.ShouldTick()) return;
        if (!_eventSyncing)
        {
            DrawDelay();
            _eventSyncing = true;
        }
        if (!synchronizer.ShouldTriggerEvent())
        {
            DrawDelay();
            return;
        }
        if ((_remainingSynchronizeDelay -= deltaTime) > 0) return;
        if (CanGenerateDailyEvents && generator.TryGenerateEvent(_sessionDoctorIds, out var affected))
        {
            _dayEventsCount++;
            _sessionDoctorIds.Add(affected);
            WaitLong();
        }
        else Wait(DOCTOR_EVENT_MIN_COOLDOWN_SHORT, DOCTOR_EVENT_MAX_COOLDOWN_SHORT);
        _eventSyncing = false;
    }

    public DoctorEventsPersistentModel GeneratePersistentModel() =>
        new() { day = _day, dailyEventsAmount = _dayEventsCount, nextEventTimestamp = _nextEventTimestamp };

    public void LoadPersistentModel(DoctorEventsPersistentModel? record)
    {
        if (record is null) return;
        _day = record.day;
        _dayEventsCount = record.dailyEventsAmount;
        if (record.nextEventTimestamp == -1) WaitLong();
        else _nextEventTimestamp = record.nextEventTimestamp;
    }

    private void WaitLong() => Wait(DOCTOR_EVENT_MIN_COOLDOWN, DOCTOR_EVENT_MAX_COOLDOWN);

    private void Wait(string least, string most) =>
        _nextEventTimestamp = serverTime.GetServerTimestamp() + world.Random.Int(globals.GetInt(least), globals.GetInt(most));

    private void DrawDelay() => _remainingSynchronizeDelay = world.Random.Float(
        globals.GetFloat(EVENTS_SYNCHRONIZE_MIN_DELAY), globals.GetFloat(EVENTS_SYNCHRONIZE_MAX_DELAY));
}

/// <summary>Says when something may happen to a lawyer: not before a certain reputation, nor while the player still reads of the last one.</summary>
public sealed class DoctorEventsSynchronizer(
    PaxUISystem uiSystem, SalaryIncreasePopup salaryPopup, DoctorAttributePopup attributePopup, IReputationSystem reputation,
    IGlobalsSystem globals)
{
    public bool ShouldTick() => !uiSystem.IsStacked(salaryPopup) && !uiSystem.IsStacked(attributePopup)
        && reputation.GetReputationLevel().visualLevel >= globals.GetInt(DOCTOR_EVENT_MIN_REPUTATION);

    public bool ShouldTriggerEvent() => !uiSystem.IsMenuOpen;
}
