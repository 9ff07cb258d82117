using Pax.Engine;

namespace Torvane.Pax.People;

public sealed class PeopleAssociateToZone : PaxPeopleFsmBaseAction
{
    [Inject] private readonly IZonesSystem _zonesSystem = null!;

    public Variable<string> zoneId = "";

    protected override void OnEnter()
    {
        Person.AssociatedZone.AssociateZone(_zonesSystem.Find(zoneId.Value), callAssociateEvent: true);
        Finish();
    }
}

public sealed class PeopleFreeAssociatedZone : PaxPeopleFsmBaseAction
{
    protected override void OnEnter()
    {
        Person.AssociatedZone.FreeZone();
        Finish();
    }
}

/// <summary>Starts the person's timed job in a zone. The zone decides how long the job takes.</summary>
public sealed class PeopleStartZoneJob : PaxPeopleFsmBaseAction
{
    [Inject] private readonly IZonesSystem _zonesSystem = null!;

    public Variable<string> zoneId = "";

    protected override void OnEnter()
    {
        if (_zonesSystem.Find(zoneId.Value) is { } zone && Person.ZoneTimedJob is { } listener)
            zone.TimedJobs.CreateJob(listener).Start();
        else Fail($"{zoneId.Value} must be the id of a zone, and the person must be able to have jobs in zones");
        Finish();
    }
}

public sealed class PeopleFinishCurrentJob : PaxPeopleFsmBaseAction
{
    protected override void OnEnter()
    {
        Person.ZoneTimedJob?.CurrentJob?.Finish();
        Finish();
    }
}

public sealed class PeopleSendEventToAssociatedZoneEmployee : PaxPeopleFsmBaseAction
{
    public Variable<string> eventToSend = "";

    protected override void OnEnter()
    {
        (Person.AssociatedZone.AssociatedZone as PaxEmployeeZoneController)?.Employee.AssociatedEmployee?
            .SendEvent(eventToSend.Value);
        Finish();
    }
}

public sealed class PeopleSetAsReceptionBoothClient : PaxPeopleFsmBaseAction
{
    [Inject] private readonly IZonesSystem _zonesSystem = null!;

    public Variable<string> boothId = "";

    protected override void OnEnter()
    {
        if (_zonesSystem.Find(boothId.Value) is ReceptionBoothController booth) booth.AssociateClient(Person);
        else Fail($"{boothId.Value} must be the id of a reception counter");
        Finish();
    }
}

/// <summary>Gives a courier his next delivery, if there is one.</summary>
public sealed class DeliveryCreateAssignment : DeliveryFsmBaseAction
{
    protected override void OnEnter()
    {
        Delivery.CreateAssignment();
        Finish();
    }
}

public sealed class DeliveryClearAssociatedStorage : DeliveryFsmBaseAction
{
    protected override void OnEnter()
    {
        Delivery.ClearAssociatedStorage();
        Finish();
    }
}
