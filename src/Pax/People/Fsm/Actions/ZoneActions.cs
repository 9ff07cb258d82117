using Pax.Engine;

namespace Torvane.Pax.People;

/// <summary>
/// Starts the timed job of the zone where the person works, such as serving a client or making a document. The speed depends on the zone's
/// bonuses; for a counter, on those of its reception.
/// </summary>
public sealed class PeopleStartAssociatedZoneJob : PaxPeopleFsmBaseAction
{
    [Inject] private readonly IZonesSystem _zonesSystem = null!;
    [Inject] private readonly PaxBonusesService _bonuses = null!;
    [Inject] private readonly SkillService _skills = null!;

    protected override void OnEnter()
    {
        if (_zonesSystem.Find(Person.paxModel.associatedZoneId) is PaxZoneController zone && Person.ZoneTimedJob is { } listener)
            zone.TimedJobs.CreateJobWithSpeedFactor(listener, type: 0, SpeedOf(zone)).Start();
        else Fail("there is no zone to work in");
        Finish();
    }

    private ITimedJobSpeedFactorService SpeedOf(PaxZoneController zone) => zone switch
    {
        ReceptionBoothController { Hierarchy.ParentZone: PaxZoneController reception } =>
            new PaxZoneTimedJobSpeedFactorService(reception, _bonuses),
        GeneratorZoneController => new PaxZoneTimedJobSpeedFactorService(zone, _bonuses, _skills, eSkillType.EXPRESS_DELIVERY),
        _ => new PaxZoneTimedJobSpeedFactorService(zone, _bonuses),
    };
}

/// <summary>Sends <see cref="yesEvent"/> if the person has a timed job in a zone now, and else <see cref="noEvent"/>.</summary>
public sealed class PeopleIsWorkingOnJob : PaxPeopleFsmBaseAction
{
    public GraphEvent? yesEvent, noEvent;

    protected override void OnEnter() => SendEvent(Person.ZoneTimedJob?.CurrentJob is not null ? yesEvent : noEvent);
}

public sealed class PeopleDispose : PaxPeopleFsmBaseAction
{
    [Inject] private readonly PaxPeopleSystem _people = null!;

    protected override void OnEnter()
    {
        _people.Remove(Person);
        Finish();
    }
}
