using Pax.Engine;
using static Torvane.Pax.People.PeopleEvents;

namespace Torvane.Pax.People;

/// <summary>
/// A client's visit: the reception, an office, perhaps the shop, and home. Each stage is a machine of its own, which comes back with
/// the event that says how it went.
/// </summary>
public sealed class ClientGraph : PaxPeopleGraph
{
    public static readonly (string, Func<Graph>)[] Machines =
    [
        (nameof(ReceptionQueue), () => new ReceptionQueue()), (nameof(OfficeQueue), () => new OfficeQueue()),
        (nameof(GreetLawyer), () => new GreetLawyer()), (nameof(Processing), () => new Processing()),
        (nameof(Shop), () => new Shop()), (nameof(ExitBuilding), () => new ExitBuilding()),
    ];

    public ClientGraph()
    {
        State("Begin", new ClientCheckInitialState()).On(RECEPTION, nameof(ReceptionQueue)).On(OFFICE, nameof(OfficeQueue))
            .On(SHOP, nameof(Shop));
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

    /// <summary>A part of the visit. What it doesn't know itself ends it, and the visit goes on from there.</summary>
    private abstract class Part : PaxPeopleGraph
    {
        protected Part(params IEnumerable<string> waysOut)
        {
            foreach (var way in (IEnumerable<string>)
                [.. waysOut, QUEUE_FAILED, NO_OFFICE, QUEUE_TIMEOUT, QUEUE_CLOSE, LAWYER_NOT_AVAILABLE, ERROR]) FromAny(way, Out(way));
        }

        private readonly List<string> _waysOut = [];

        private string Out(string eventName)
        {
            _waysOut.Add(eventName);
            return $"Out with {eventName}";
        }

        /// <summary>Behind all others, for the first state is the one to begin with.</summary>
        protected void End()
        {
            foreach (var way in _waysOut) State($"Out with {way}", new PeopleReturnToParentState(way));
        }
    }

    private sealed class ReceptionQueue : Part
    {
        public ReceptionQueue() : base(JOB_FINISHED)
        {
            State("Wait", new ClientReceptionJoinQueue()).On(QUEUE_FINISH, "Desk");
            State("Desk", new ClientReceptionProcess()).On(NO_BOOTH, "Wait");
            End();
        }
    }

    private sealed class OfficeQueue : Part
    {
        public OfficeQueue() : base(QUEUE_FINISH)
        {
            State("Wait", new ClientOfficeJoinQueue());
            End();
        }
    }

    /// <summary>He is the office's client at once, before any step, or it would call the next one.</summary>
    private sealed class GreetLawyer : Part
    {
        public GreetLawyer() : base(FORCE_DROP_PET, CLIENT_PROCESSED)
        {
            State("Which", new ClientIsAssociatedToOffice { yes = "MEET", yesAndIsCurrentClient = FORCE_DROP_PET, no = ERROR }).On("MEET", "Meet");
            State("Meet", new ClientAssociateToOffice());
            End();
        }
    }

    private sealed class Processing : Part
    {
        public Processing() : base(YES, NO)
        {
            State("Sit", new PeopleFreeCurrentSlot(), new ClientDropPetInBed()).On(CLIENT_PROCESSED, "Done");
            State("Done", new PeopleFreeCurrentSlot(), new ClientWantsToBuySomething());
            End();
        }
    }

    private sealed class Shop : Part
    {
        public Shop() : base(CLIENT_PROCESSED, CLIENT_LEAVE)
        {
            State("Look", new ClientShopStuff()).On(QUEUE_FINISH, "Pay");
            State("Pay", new ClientPayAndLeave());
            End();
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
