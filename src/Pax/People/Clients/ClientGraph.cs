using Pax.Engine;
using static Torvane.Pax.People.PeopleEvents;

namespace Torvane.Pax.People;

/// <summary>
/// A client's visit: the reception, an office, perhaps the shop, and home. Each stage is a machine of its own, which comes back
/// with the event that says how it went.
/// </summary>
public sealed class ClientGraph : PaxPeopleGraph
{
    private const string Shelter = nameof(Shelter);

    public static readonly (string, Func<Graph>)[] Machines =
    [
        (nameof(ReceptionQueue), () => new ReceptionQueue()), (nameof(OfficeQueue), () => new OfficeQueue()),
        (nameof(GreetLawyer), () => new GreetLawyer()), (nameof(Processing), () => new Processing()),
        (nameof(Shop), () => new Shop()), (nameof(ExitBuilding), () => new ExitBuilding()), (Shelter, () => new CarerGraph()),
    ];

    public ClientGraph()
    {
        State("Begin", new ClientCheckInitialState()).On(RECEPTION, nameof(ReceptionQueue)).On(OFFICE, nameof(OfficeQueue))
            .On(SHOP, nameof(Shop)).On(SHELTER, Shelter).On(EMERGENCY, "Emergency");
        State("Emergency", new ClientSetProcessStage(eClientProcessStage.OFFICE), new EnterEmergencyQueue())
            .On(QUEUE_FINISH, nameof(GreetLawyer));
        Stage(Shelter).On(CLIENT_LEAVE, nameof(ExitBuilding));
        Stage(nameof(ReceptionQueue)).On(JOB_FINISHED, nameof(OfficeQueue));
        Stage(nameof(OfficeQueue)).On(QUEUE_FINISH, nameof(GreetLawyer));
        Stage(nameof(GreetLawyer)).On(FORCE_DROP_PET, nameof(Processing)).On(CLIENT_PROCESSED, nameof(ExitBuilding));
        Stage(nameof(Processing)).On(YES, nameof(Shop)).On(NO, nameof(ExitBuilding));
        Stage(nameof(Shop)).On(CLIENT_PROCESSED, nameof(ExitBuilding)).On(CLIENT_LEAVE, nameof(ExitBuilding));
        Stage(nameof(ExitBuilding));
        State("No chair", new ClientShowAngry(eAlertType.CLIENT_ANGRY_CHAIRS)).Then(nameof(ExitBuilding));
        State("Waited too long", new ClientShowAngry(eAlertType.CLIENT_ANGRY_TIME)).Then(nameof(ExitBuilding));
        State("Sent back", new ClientCleanUp()).Then(nameof(OfficeQueue));
        FromAny(QUEUE_FAILED, "No chair");
        FromAny(NO_OFFICE, "No chair");
        FromAny(QUEUE_TIMEOUT, "Waited too long");
        FromAny(LAWYER_NOT_AVAILABLE, "Sent back");
        FromAny(QUEUE_CLOSE, nameof(ExitBuilding));
        FromAny(ERROR, nameof(ExitBuilding));
    }

    private State Stage(string machine) => State(machine, new PeopleGoToSubState(machine));

    /// <summary>What can go wrong in any part of the visit: the part ends, and the visit as a whole says what he does next.</summary>
    private static readonly string[] s_mishaps =
        [QUEUE_FAILED, NO_OFFICE, QUEUE_TIMEOUT, QUEUE_CLOSE, LAWYER_NOT_AVAILABLE, ERROR];

    private sealed class ReceptionQueue : PaxPeopleGraph
    {
        public ReceptionQueue()
        {
            State("Wait", new ClientReceptionJoinQueue()).On(QUEUE_FINISH, "Desk");
            State("Desk", new ClientReceptionProcess()).On(NO_BOOTH, "Wait");
            HandsBack([JOB_FINISHED, .. s_mishaps]);
        }
    }

    private sealed class OfficeQueue : PaxPeopleGraph
    {
        public OfficeQueue()
        {
            State("Wait", new ClientOfficeJoinQueue());
            HandsBack([QUEUE_FINISH, .. s_mishaps]);
        }
    }

    /// <summary>He is the office's client at once, before any step, or it would call the next one.</summary>
    private sealed class GreetLawyer : PaxPeopleGraph
    {
        public GreetLawyer()
        {
            State("Which", new ClientIsAssociatedToOffice { yes = "MEET", yesAndIsCurrentClient = FORCE_DROP_PET, no = ERROR })
                .On("MEET", "Meet");
            State("Meet", new ClientAssociateToOffice());
            HandsBack([FORCE_DROP_PET, CLIENT_PROCESSED, .. s_mishaps]);
        }
    }

    private sealed class Processing : OfficeGuestGraph
    {
        public Processing()
        {
            SitsBeforeLawyer();
            State("Done", new PeopleFreeCurrentSlot(), new ClientWantsToBuySomething());
            FromAny(CLIENT_PROCESSED, "Done");
            HandsBack([YES, NO, .. s_mishaps]);
        }
    }

    private sealed class Shop : PaxPeopleGraph
    {
        public Shop()
        {
            State("Look", new ClientShopStuff()).On(QUEUE_FINISH, "Pay");
            State("Pay", new ClientPayAndLeave());
            HandsBack([CLIENT_PROCESSED, CLIENT_LEAVE, .. s_mishaps]);
        }
    }

    /// <summary>Whatever happens on the way, he is gone in the end.</summary>
    private sealed class ExitBuilding : PaxPeopleGraph
    {
        public ExitBuilding()
        {
            State("Go", new ClientSetProcessStage(eClientProcessStage.LEAVING), new ClientCleanUp(), new PeopleMoveToZoneSlot
            {
                zoneId = PaxZonesConstants.RECEPTION_ID, slotType = eSlotType.Entry, zoneNotFoundEvent = CLIENT_LEAVE,
                slotNotFoundEvent = CLIENT_LEAVE,
            }).On(NAVIGATION_COMPLETED, "Gone").On(NAVIGATION_ERROR, "Gone").On(CLIENT_LEAVE, "Gone");
            State("Gone", new ClientDispose());
        }
    }
}

/// <summary>Somebody who brings an animal to an office.</summary>
public abstract class OfficeGuestGraph : PaxPeopleGraph
{
    /// <summary>He sits down before the lawyer, and reacts when she asks him to. On his way to the chair he doesn't: he would never arrive.</summary>
    protected void SitsBeforeLawyer()
    {
        State("Sit down", new PeopleFreeCurrentSlot(), new ClientDropPetInBed { seatedEvent = SEATED }).On(SEATED, "Sit");
        State("Sit", new PeopleCompleteRequest(), new PeoplePlayCurrentSlotAnimation()).On(REQUEST_ANIMATION, "React");
        State("React", new PeoplePlayRequestedAnimation { finishEvent = SEATED }).On(SEATED, "Sit");
    }
}
