using Pax.Engine;
using Torvane.UI;
using static Torvane.Pax.People.PeopleEvents;

namespace Torvane.Pax.People;

/// <summary>Behind a counter: waits for a client, works for him, and lets him go.</summary>
public sealed class CounterGraph : PaxPeopleGraph
{
    public CounterGraph(PaxPeopleFsmBaseAction isClientReady, PaxPeopleFsmBaseAction work, PaxPeopleFsmBaseAction letGo)
    {
        State("Idle", new PeopleFreeCurrentSlot(),
            new PeopleMoveToAssociatedZoneSlot { slotType = eSlotType.Worker, lockSlot = true })
            .On(NAVIGATION_COMPLETED, "At the counter").On(NAVIGATION_ERROR, "Rest").On(CLIENT_READY, "Work");
        // He may have come while the last one was still here.
        State("At the counter", new PeoplePlayCurrentSlotAnimation(), isClientReady).On(YES, "Work").On(CLIENT_READY, "Work");
        State("Work", work).On(JOB_FINISHED, "Let go");
        State("Let go", letGo).Then("At the counter");
        State("Rest", new PeopleWait(2, 4)).Then("Idle");
        FromAny(RESTART, "Idle");
        FromAny(ERROR, "Rest");
    }
}

/// <summary>
/// Makes papers for as long as there is room for them. Nobody tells when there is again, so it is asked now and then.
/// </summary>
public sealed class ManufacturerGraph : PaxPeopleGraph
{
    public ManufacturerGraph()
    {
        State("Idle", new PeopleFreeCurrentSlot(),
            new PeopleMoveToAssociatedZoneSlot { slotType = eSlotType.Worker, lockSlot = true })
            .On(NAVIGATION_COMPLETED, "At the shelf").On(NAVIGATION_ERROR, "Rest");
        State("At the shelf", new PeoplePlayCurrentSlotAnimation()).Then("Ask");
        State("Ask", new ManufacturerCanGenerateElement()).On(YES, "Make").On(NO, "Wait");
        State("Wait", new PeopleWait(1, 1)).Then("Ask");
        State("Make", new PeopleStartAssociatedZoneJob());
        State("Made", new ManufacturerAddResource()).Then("Ask");
        State("Rest", new PeopleWait(2, 4)).Then("Idle");
        FromAny(JOB_FINISHED, "Made");
        FromAny(RESTART, "Idle");
        FromAny(ERROR, "Rest");
    }
}

/// <summary>
/// Ambrose has worked enough: he sits on one bench after the other, and knows everybody. Only a case in his own library brings him
/// back to his desk.
/// </summary>
public sealed class PartnerGraph : PaxPeopleGraph
{
    public PartnerGraph()
    {
        State("Look", new PartnerHasAssignedCase()).On(YES, "Go to work").On(NO, "Stroll");
        State("Go to work", new PeopleFreeCurrentSlot(), new PartnerMoveToDesk()).On(NAVIGATION_COMPLETED, "Work")
            .On(NAVIGATION_ERROR, "Stroll");
        State("Work", new PeoplePlayCurrentSlotAnimation(), new PeopleWait(30, 60)).Then("Look");
        State("Stroll", new PeopleFreeCurrentSlot(), new PartnerMoveNextRestSlot()).On(NAVIGATION_COMPLETED, "Sit")
            .On(NAVIGATION_ERROR, "Stand");
        State("Sit", new PeoplePlayAnimation { animationName = "sit" }, new PeopleWait(30, 60)).Then("Look");
        State("Stand", new PeopleWait(4, 8)).Then("Look");
        FromAny(RESTART, "Look");
    }
}

public sealed class ReceptionistIsClientReady : PaxPeopleFsmBaseAction
{
    protected override void OnEnter()
    {
        if (Person.AssociatedZone.AssociatedZone is ReceptionBoothController { People: not null }) Tell(YES);
    }
}

public sealed class ReceptionistMakeClientLeave : PaxPeopleFsmBaseAction
{
    protected override void OnEnter()
    {
        (Person.AssociatedZone.AssociatedZone as ReceptionBoothController)?.MakeClientLeave();
        Finish();
    }
}

public sealed class ClerkIsClientReady : PaxPeopleFsmBaseAction
{
    protected override void OnEnter()
    {
        if (Person.AssociatedZone.AssociatedZone is ShopZoneController { IsClientAtTill: true }) Tell(YES);
    }
}

public sealed class ClerkWork : PaxPeopleFsmBaseAction
{
    [Inject] private readonly PaxBonusesService _bonuses = null!;

    protected override void OnEnter()
    {
        if (Person.AssociatedZone.AssociatedZone is not ShopZoneController { Client: not null } shop
            || Person.ZoneTimedJob is not { } listener)
        {
            Fail("cant process client - none is assigned to the shop");
            return;
        }
        shop.TimedJobs.CreateJobWithSpeedFactor(listener, 0, new PaxZoneTimedJobSpeedFactorService(shop, _bonuses)).Start();
        Person.Animation?.PlayAnimation("greet");
    }
}

public sealed class ClerkMakeClientLeave : PaxPeopleFsmBaseAction
{
    [Inject] private readonly CurrencyService _currencies = null!;
    [Inject] private readonly SkillService _skills = null!;

    protected override void OnEnter()
    {
        if (Person.AssociatedZone.AssociatedZone is ShopZoneController { Client: { } client } shop)
        {
            if (client.ShoppingCart.GetTotal() is > 0 and var total)
            {
                _currencies.MoneyController.AddAmount(total);
                _skills.EffectApplied(eSkillType.GOLDEN_POOP);
                client.ShowMoneyFx();
            }
            client.ShoppingCart.Clear();
            shop.ClientLeft();
            client.SendEvent(CLIENT_PROCESSED);
        }
        Finish();
    }
}

public sealed class ManufacturerCanGenerateElement : PaxPeopleFsmBaseAction
{
    protected override void OnEnter() =>
        Tell(Person.AssociatedZone.AssociatedZone is GeneratorZoneController shelf && shelf.CanGenerateElements() ? YES : NO);
}

public sealed class ManufacturerAddResource : PaxPeopleFsmBaseAction
{
    [Inject] private readonly SkillService _skills = null!;

    protected override void OnEnter()
    {
        _skills.EffectApplied(eSkillType.EXPRESS_DELIVERY);
        (Person.AssociatedZone.AssociatedZone as GeneratorZoneController)?.GenerateElement();
        Finish();
    }
}

public sealed class PartnerHasAssignedCase : PaxPeopleFsmBaseAction
{
    [Inject] private readonly IZonesSystem _zones = null!;

    protected override void OnEnter() =>
        Tell(_zones.Find(Person.paxModel.associatedZoneId) is MeetingRoomController { AssignedCase: not null } ? YES : NO);
}

/// <summary>Ambrose goes to his desk, unless his house is still closed.</summary>
public sealed class PartnerMoveToDesk : PeopleMoveToAssociatedZoneSlot
{
    public PartnerMoveToDesk()
    {
        slotType = eSlotType.Worker;
        lockSlot = true;
        zoneNotFoundEvent = slotNotFoundEvent = NAVIGATION_ERROR;
    }

    protected override bool Fits(SlotController slot) => slot.ownerZone.IsBuilt && base.Fits(slot);
}

/// <summary>Ambrose goes to any free bench. When play begins he sits on one already.</summary>
public sealed class PartnerMoveNextRestSlot : PeopleMoveToAssociatedZoneSlot
{
    private bool _hasBegun;

    [Inject] private readonly ITutorialProgressService _guides = null!;

    public PartnerMoveNextRestSlot()
    {
        slotType = eSlotType.Point;
        mustBeFree = true;
        lockSlot = true;
        zoneNotFoundEvent = slotNotFoundEvent = NAVIGATION_ERROR;
    }

    protected override string GetZoneId() => PaxZonesConstants.MEETINGROOM_ID;

    /// <summary>The first client is shown from nearby, beside the first bench: nobody sits there before Poppy has spoken of him.</summary>
    protected override bool Fits(SlotController slot) => base.Fits(slot)
        && (_guides.IsCompleted(nameof(eTutorial.INTRO)) || slot != slot.ownerZone.Slots.FindSlots(base.Fits).First());

    protected override void Go(SlotController slot)
    {
        if (_hasBegun) WalkTo(slot);
        else
        {
            JumpTo(slot);
            Tell(NAVIGATION_COMPLETED);
        }
        _hasBegun = true;
    }
}
