using Autofac;
using Pax.Engine;
using Torvane.People.Fsm;
using static Torvane.Pax.People.PeopleEvents;

namespace Pax.Gallery;

/// <summary>
/// One asks, the other does it and says so, and is thanked: he walks to a chair, is on another one at once, and cheers.
/// </summary>
[Entries]
public static class RequestEntries
{
    private const ePaxPeopleType Asker = ePaxPeopleType.CLIENT_RABIES, Asked = ePaxPeopleType.CLIENT_FUNGI;

    public static readonly Dictionary<string, Action<World>> All = new()
    {
        ["requests"] = UiEntries.PlayThen(Begin, new Minds()),
    };

    private sealed class Minds : Module
    {
        protected override void Load(ContainerBuilder builder)
        {
            builder.RegisterInstance(new PeopleMind(Asker, 0, () => new AskerGraph()));
            builder.RegisterInstance(new PeopleMind(Asked, 0, () => new AskedGraph()));
        }
    }

    private static void Begin(Services game)
    {
        var (people, zones) = (game.Resolve<PaxPeopleSystem>(), game.Resolve<IZonesSystem>());
        var reception = zones.All<ReceptionController>().First();
        var (asker, asked) = (Invite(Asker), Invite(Asked));
        PeopleRequest Next(int request, int id) => request switch
        {
            0 => new PeopleMoveRequest(id, asker, asked, reception.model.id, FreeChair()),
            1 => new PeopleTeleportRequest(id, asker, asked, reception.model.id, FreeChair()),
            _ => new PeopleAnimationRequest(id, asker, asked, "cheer", oneShot: true),
        };
        var requests = game.Resolve<PeopleRequestsService>();
        AskerGraph.Of(people.Find(asker)!).Ask = request => requests.TrySend(id => Next(request, id));

        int FreeChair() =>
            reception.Slots.GetRandomSlot(slot => slot.IsFree && slot.Type == (int)eSlotType.Waiting)?.model.id ?? -1;

        int Invite(ePaxPeopleType type)
        {
            game.Resolve<PaxGameStaticModel>().people[$"{type}"] = new() { id = $"{type}", type = $"{type}" };
            var person = people.CreateController($"{type}")!;
            person.SpawnInWorld();
            reception.PlaceAtEntry(person);
            return person.model.id;
        }
    }

    private sealed class AskerGraph : PaxPeopleGraph
    {
        private int _next;

        public AskerGraph()
        {
            State("Come", new PeopleMoveToZoneSlot
                { zoneId = PaxZonesConstants.RECEPTION_ID, slotType = eSlotType.ConsultationEntry })
                .On(NAVIGATION_COMPLETED, "Ask").On(NAVIGATION_ERROR, "Ask");
            State("Ask", new PeopleDo(_ => Ask(_next++ % 3))).On(REQUEST_COMPLETED, "Thank").On(REQUEST_CANCELED, "Think");
            State("Thank", new PeopleDo(person => ((PaxPeopleController)person).ShowHeartFx()), new PeoplePlayAnimation
                { animationName = "greet" }).Then("Think");
            State("Think", new PeopleWait(2, 3)).Then("Ask");
        }

        public Action<int> Ask { get; set; } = _ => { };

        public static AskerGraph Of(PaxPeopleController person) => (AskerGraph)((PeopleFsm)person.Fsm!).Graph;
    }

    private sealed class AskedGraph : PaxPeopleGraph
    {
        public AskedGraph()
        {
            Hears("SHOWN");
            State("Wait").On(REQUEST_MOVE_SLOT, "Walk").On(REQUEST_TELEPORT_SLOT, "Jump").On(REQUEST_ANIMATION, "Show");
            State("Walk", new PeopleFreeCurrentSlot(), new PeopleMoveToRequestedSlot
                { lockSlot = true, zoneNotFoundEvent = ERROR, slotNotFoundEvent = ERROR })
                .On(NAVIGATION_COMPLETED, "There").On(NAVIGATION_ERROR, "Cannot");
            State("Jump", new PeopleFreeCurrentSlot(), new PeopleTeleportToRequestedSlot
                { lockSlot = true, zoneNotFoundEvent = ERROR, slotNotFoundEvent = ERROR }).Then("There");
            State("There", new PeoplePlayCurrentSlotAnimation(), new PeopleWait(1, 2)).Then("See whether he still waits");
            State("See whether he still waits", new PeopleHasActiveRequest { yesEvent = YES, noEvent = NO }).On(YES, "Say so").On(NO, "Wait");
            State("Show", new PeoplePlayRequestedAnimation { finishEvent = "SHOWN" }).On("SHOWN", "Say so");
            State("Say so", new PeopleCompleteRequest()).Then("Wait");
            State("Cannot", new PeopleCancelRequest()).Then("Wait");
            FromAny(ERROR, "Cannot");
        }
    }
}
