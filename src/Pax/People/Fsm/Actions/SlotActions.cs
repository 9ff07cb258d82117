using Pax.Engine;

namespace Torvane.Pax.People;

/// <summary>Chooses a place of a zone: one by its number, or one of a kind by chance.</summary>
public abstract class PeopleSlotAction : PaxPeopleFsmBaseAction
{
    private const float Near = 0.1f;

    [Inject] private readonly IZonesSystem _zonesSystem = null!;

    public eSlotType slotType = eSlotType.Point;

    /// <summary>One certain place, instead of any of <see cref="slotType"/>.</summary>
    public Variable<int>? slotId;
    public bool mustBeFree, lockSlot;
    public GraphEvent? zoneNotFoundEvent, slotNotFoundEvent;

    /// <summary>The one that the person belongs to, unless a state knows better.</summary>
    protected virtual string GetZoneId() => Person.paxModel.associatedZoneId;
    protected virtual int? GetSlotId() => slotId?.Value;
    protected virtual bool Fits(SlotController slot) => slot.Type == (int)slotType;
    protected abstract void Go(SlotController slot);

    protected sealed override void OnEnter()
    {
        if (_zonesSystem.Find(GetZoneId()) is not { } zone) SendEvent(zoneNotFoundEvent);
        else if (Choose(zone) is not { } slot) SendEvent(slotNotFoundEvent);
        else
        {
            if (lockSlot) Person.Slot.LockSlot(slot);
            Go(slot);
        }
        Finish();
    }

    /// <summary>The graph waits for NAVIGATION_COMPLETED. Whoever stands there already hears it at once.</summary>
    protected void WalkTo(SlotController slot)
    {
        var view = (BaseSlotView)slot.view!;
        var target = (view.remotePoint ?? view.Object).Position;
        if (Person.BaseView is { } body && (body.Position - view.Position).Length() > Near)
        {
            Person.Navigation?.MoveTo(target, view.Rotation);
            return;
        }
        Person.Navigation?.Teleport(target, view.Rotation);
        Tell(PeopleEvents.NAVIGATION_COMPLETED);
    }

    protected void JumpTo(SlotController slot) => Person.Navigation?.Teleport(slot.view!.Position, slot.view.Rotation);

    private SlotController? Choose(ZoneController zone) => GetSlotId() is { } id
        ? zone.Slots.FindSlot(id)
        : zone.Slots.GetRandomSlot(slot => Fits(slot) && (slot.IsFree || !mustBeFree));
}

public class PeopleMoveToAssociatedZoneSlot : PeopleSlotAction
{
    protected override void Go(SlotController slot) => WalkTo(slot);
}

public class PeopleTeleportToAssociatedZoneSlot : PeopleSlotAction
{
    protected override void Go(SlotController slot) => JumpTo(slot);
}

public sealed class PeopleMoveToZoneSlot : PeopleMoveToAssociatedZoneSlot
{
    public Variable<string> zoneId = "";

    protected override string GetZoneId() => zoneId.Value;
}

public sealed class PeopleTeleportToZoneSlot : PeopleTeleportToAssociatedZoneSlot
{
    public Variable<string> zoneId = "";

    protected override string GetZoneId() => zoneId.Value;
}

public sealed class PeopleFreeCurrentSlot : PaxPeopleFsmBaseAction
{
    protected override void OnEnter()
    {
        Person.Slot.FreeCurrentSlot();
        Finish();
    }
}
