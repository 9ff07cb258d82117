using Autofac;
using Pax.Engine;
using Torvane.People.Fsm;
using static Torvane.Pax.People.PeopleEvents;

namespace Pax.Gallery;

/// <summary>
/// Tries out actions of state graphs that the game's own people don't use. Two people work together in an office without a lawyer: each can use
/// his place only while the other one is in the linked place. In between they wait in queues and ask at a counter.
/// </summary>
[Entries]
public static class ErrandEntries
{
    private const ePaxPeopleType AtDesk = ePaxPeopleType.CLIENT_RABIES, OnChair = ePaxPeopleType.CLIENT_FUNGI;

    public static readonly Dictionary<string, Action<World>> All = new() { ["errands"] = UiEntries.PlayThen(Begin, new Minds()) };

    private sealed class Minds : Module
    {
        protected override void Load(ContainerBuilder builder)
        {
            builder.RegisterInstance(new PeopleMind(AtDesk, ViewsAtStart: 0, () => new ErrandGraph(eSlotType.TalkDoctor)));
            builder.RegisterInstance(new PeopleMind(OnChair, ViewsAtStart: 0, () => new ErrandGraph(eSlotType.TalkClient)));
        }
    }

    private static void Begin(Services game)
    {
        foreach (var type in (ePaxPeopleType[])[AtDesk, OnChair])
        {
            game.Resolve<PaxGameStaticModel>().people[$"{type}"] = new() { id = $"{type}", type = $"{type}" };
            var person = game.Resolve<PaxPeopleSystem>().CreateController($"{type}")!;
            person.SpawnInWorld();
            game.Resolve<IZonesSystem>().All<ReceptionController>().First().PlaceAtEntry(person);
        }
    }

    private sealed class ErrandGraph : PaxPeopleGraph
    {
        public ErrandGraph(eSlotType place)
        {
            var room = Variable("Room", "");
            var counter = Variable("Counter", "");
            var hasAsked = Variable("HasAsked", false);

            State("Find an office", new ZoneFindFreeByType("Consultation", place) { storeZoneId = room, onZoneNotFoundEvent = NO_OFFICE })
                .On(NO_OFFICE, "Rest").Then("See whether it stands");
            State("See whether it stands", new ZoneIsBuilt { ZoneID = room, YesEvent = YES, NoEvent = NO }).On(YES, "Belong there").On(NO, "Rest");
            State("Belong there", new PeopleAssociateToZone { zoneId = room }).On(ASSOCIATED_TO_ZONE, "Go there");
            State("Go there", new PeopleMoveToAssociatedZoneSlot { slotType = place, mustBeFree = true, lockSlot = true, slotNotFoundEvent = ERROR })
                .On(NAVIGATION_COMPLETED, "Wait for the other").On(NAVIGATION_ERROR, "Leave");
            State("Wait for the other", new PeopleTeleportToCurrentSlot { slotNotFoundEvent = ERROR }, new PeopleReachCurrentSlot(),
                new PeoplePlayCurrentSlotAnimation(), new CheckSlotDependency()).On(YES, "Greet");
            State("Greet", new PeoplePlayRandomAnimation("greet", "cheer") { finishEvent = CLIENT_READY }).On(CLIENT_READY, "Begin to work");
            State("Begin to work", new PeopleStartZoneJob { zoneId = room }).On(JOB_STARTED, "Work");
            State("Work", new PeoplePlayCurrentSlotAnimation(), new PeopleWait(3, 4)).On(JOB_FINISHED, "Change places").Then("Have enough");
            State("Have enough", new PeopleFinishCurrentJob()).On(JOB_FINISHED, "Change places");
            State("Change places", new PeopleTeleportToAssociatedSlot(), new PeopleWait(2, 2)).Then("Hide");
            State("Hide", new SetViewVisibility(false), new PeopleWait(1, 1)).Then("Come out");
            State("Come out", new SetViewVisibility(true), new PeopleTrySendEventToZone { zoneId = room }).Then("Leave");
            State("Leave", new PeopleFreeCurrentSlot(), new PeopleFreeAssociatedZone()).Then("Think");
            State("Think", new CheckFsmBool { variable = hasAsked, trueEvent = OFFICE, falseEvent = RECEPTION })
                .On(RECEPTION, "Stand in line").On(OFFICE, "Find a line");

            State("Stand in line", new PeopleEnterReceptionQueue { onQueueSuccessEvent = LOAD, onQueueFailedEvent = QUEUE_FAILED })
                .On(LOAD, "Wait a while").On(QUEUE_FINISH, "Find a counter").On(QUEUE_FAILED, "Rest");
            State("Wait a while", new PeopleWait(3, 4)).On(QUEUE_FINISH, "Find a counter").Then("Step out");
            State("Step out", new PeopleExitQueue()).Then("Find a counter");
            State("Find a counter", new ZoneFindAvailableReceptionBooth { storeZoneId = counter, onZoneNotFoundEvent = NO_BOOTH })
                .On(NO_BOOTH, "Rest").Then("Go to it");
            State("Go to it", new PeopleMoveToZoneSlot { zoneId = counter, slotType = eSlotType.Client, lockSlot = true, slotNotFoundEvent = ERROR })
                .On(NAVIGATION_COMPLETED, "Ask").On(NAVIGATION_ERROR, "Rest");
            State("Ask", new PeopleAssociateToZone { zoneId = counter }, new PeopleSetAsReceptionBoothClient { boothId = counter })
                .On(JOB_FINISHED, "Thank");
            State("Thank", new PeopleSendEventToAssociatedZoneEmployee { eventToSend = RESTART }, new PeopleDo(_ => hasAsked.Value = true))
                .Then("Rest");

            State("Find a line", new ZoneFindOfficeWithoutAssignedCase { storeZoneId = room, selectRandom = true, onZoneNotFoundEvent = NO_OFFICE })
                .On(NO_OFFICE, "Rest").Then("Join it");
            State("Join it", new PeopleEnterOfficeQueue { officeId = room, onQueueSuccessEvent = LOAD, onQueueFailedEvent = QUEUE_FAILED })
                .On(LOAD, "Wait there").On(QUEUE_FINISH, "Rest").On(QUEUE_FAILED, "Rest");
            State("Wait there", new PeopleWait(3, 4)).On(QUEUE_FINISH, "Rest").Then("Rest");
            State("Rest", new PeopleExitQueue(), new PeopleFreeCurrentSlot(), new PeopleFreeAssociatedZone(), new PeopleWait(1, 2))
                .Then("Find an office");
            FromAny(ERROR, "Rest");
        }
    }
}
