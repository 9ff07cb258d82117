using Pax.Engine;

namespace Torvane.Pax.People;

/// <summary>
/// Names of the events that people's state machines receive. Some have no effect in the graphs of this game, such as INITIALIZE and FIRED.
/// </summary>
public static class PeopleEvents
{
    public const string INITIALIZE = nameof(INITIALIZE), RESTART = nameof(RESTART), FIRED = nameof(FIRED),
        ASSOCIATED_TO_ZONE = nameof(ASSOCIATED_TO_ZONE), JOB_STARTED = nameof(JOB_STARTED), JOB_FINISHED = nameof(JOB_FINISHED),
        QUEUE_POSITION = nameof(QUEUE_POSITION), QUEUE_FINISH = nameof(QUEUE_FINISH), QUEUE_CLOSE = nameof(QUEUE_CLOSE),
        QUEUE_TIMEOUT = nameof(QUEUE_TIMEOUT), QUEUE_FAILED = nameof(QUEUE_FAILED),
        REQUEST_MOVE_SLOT = nameof(REQUEST_MOVE_SLOT), REQUEST_TELEPORT_SLOT = nameof(REQUEST_TELEPORT_SLOT),
        REQUEST_ANIMATION = nameof(REQUEST_ANIMATION), REQUEST_COMPLETED = nameof(REQUEST_COMPLETED),
        REQUEST_CANCELED = nameof(REQUEST_CANCELED), YES = nameof(YES), NO = nameof(NO), CLIENT_READY = nameof(CLIENT_READY),
        CLIENT_PROCESSED = nameof(CLIENT_PROCESSED), LAWYER_NOT_AVAILABLE = nameof(LAWYER_NOT_AVAILABLE),
        RECEPTION = nameof(RECEPTION), OFFICE = nameof(OFFICE), SHOP = nameof(SHOP), SHELTER = nameof(SHELTER), EMERGENCY = nameof(EMERGENCY),
        NO_OFFICE = nameof(NO_OFFICE), NO_BOOTH = nameof(NO_BOOTH), CLIENT_LEAVE = nameof(CLIENT_LEAVE),
        RETURN_TO_PARENT = nameof(RETURN_TO_PARENT), STORAGE_FULL = nameof(STORAGE_FULL),
        DELIVERY_FINISHED = nameof(DELIVERY_FINISHED),
        FORCE_FOLLOW_TARGET = nameof(FORCE_FOLLOW_TARGET), FORCE_WAIT_TREATMENT = nameof(FORCE_WAIT_TREATMENT),
        FORCE_DROP_PET = nameof(FORCE_DROP_PET), FORCE_GREET = nameof(FORCE_GREET),
        FORCE_REASSIGN_OFFICE = nameof(FORCE_REASSIGN_OFFICE), BEING_PROCESSED = nameof(BEING_PROCESSED), SEATED = nameof(SEATED),
        RESET_IDLE = nameof(RESET_IDLE), LOAD = nameof(LOAD), DISPOSE = nameof(DISPOSE), ITEMS_REQUIRED = nameof(ITEMS_REQUIRED),
        INVESTIGATION_STARTED = nameof(INVESTIGATION_STARTED), INVESTIGATION_FINISHED = nameof(INVESTIGATION_FINISHED);

    public const string NAVIGATION_COMPLETED = PeopleNavigationSubController.NAVIGATION_COMPLETED_EVENT,
        NAVIGATION_ERROR = PeopleNavigationSubController.NAVIGATION_ERROR_EVENT, ERROR = FSM.AsyncLoadedFsm.ERROR_EVENT;

    internal static IEnumerable<string> All { get; } =
        [.. from field in typeof(PeopleEvents).GetFields() where field.IsLiteral select (string)field.GetRawConstantValue()!];
}

/// <summary>
/// Base class for the state graphs of the game's people. It accepts all <see cref="PeopleEvents"/> and has the variables that their
/// actions use.
/// </summary>
public class PaxPeopleGraph : PeopleGraph
{
    public const string FromSave = "fromSave", AssociatedLawyer = "AssociatedLawyer", FORCE_TELEPORT = "forceTeleport",
        ASSOCIATED_ZONE_ID = "AssociatedZoneId";

    public PaxPeopleGraph()
    {
        Hears(PeopleEvents.All);
        Variable(FromSave, false);
        Variable(AssociatedLawyer, 0);
        Variable(ASSOCIATED_ZONE_ID, "");
        ForceTeleport = Variable(FORCE_TELEPORT, false);
    }

    /// <summary>Whether a shelter pet appears at home at once instead of walking there, as after the game is loaded.</summary>
    protected Variable<bool> ForceTeleport { get; }
}
