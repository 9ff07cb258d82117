using System.Numerics;
using Pax.Engine;

namespace Torvane.Zones;

/// <summary>
/// Something that a state does with a zone or one of its places, found by id and number. Once, as the state begins.
/// </summary>
public abstract class ZoneFsmBaseAction : StateAction
{
    [Inject] protected readonly IZonesSystem zonesSystem = null!;

    /// <summary>The first of them, or one by chance; none of none.</summary>
    protected ZoneController? Choose(List<ZoneController> zones, bool selectRandom) =>
        zones.Count == 0 ? null : selectRandom ? World.Random.Pick(zones) : zones[0];

    /// <summary>A zone that isn't there has no places, and nobody wonders.</summary>
    protected SlotController? FindSlot(string zoneId, int slotId)
    {
        if (zonesSystem.Find(zoneId) is not { } zone) return null;
        var slot = zone.Slots.FindSlot(slotId);
        if (slot is null) World.Log.Error($"Unable to find slot {slotId} from zone {zoneId}");
        return slot;
    }
}

/// <summary>Something that a state does with a place.</summary>
public abstract class ZoneSlotAction : ZoneFsmBaseAction
{
    public Variable<string> zoneId = "";
    public Variable<int> slotId = 0;

    /// <summary>Its state lasts until something else ends it.</summary>
    protected virtual bool GoesOn => false;

    protected abstract void Do(SlotController? slot);

    protected override void OnEnter()
    {
        var slot = FindSlot(zoneId.Value, slotId.Value);
        Do(slot);
        if (slot is null || !GoesOn) Finish();
    }

    /// <summary>What can't be done is told with its reason.</summary>
    protected void With(SlotController? slot, string what, Action<SlotController> action)
    {
        if (slot is not null) action(slot);
        else World.Log.Error($"Unable to {what} slot {slotId.Value}. No slot found with that id in zone {zoneId.Value}");
    }
}

public sealed class ZoneFindByType : ZoneFsmBaseAction
{
    public Variable<string> zoneType = "", storeZoneId = "";
    public Variable<bool> selectRandom = false;
    public GraphEvent? onZoneFoundEvent, onZoneNotFoundEvent;

    protected override void OnEnter()
    {
        var zone = Choose(zonesSystem.Find(zone => zone.model.template.zoneType == zoneType.Value), selectRandom.Value);
        if (zone is not null) storeZoneId.Value = zone.model.id;
        SendEvent(zone is not null ? onZoneFoundEvent : onZoneNotFoundEvent);
        Finish();
    }
}

/// <summary>Only those that stand already.</summary>
public sealed class ZoneFindChidlByType : ZoneFsmBaseAction
{
    public Variable<string> parentZoneId = "", childZoneType = "", storeChildZoneId = "";
    public Variable<bool> selectRandom = false;
    public GraphEvent? onChildFoundEvent, onChildNotFoundEvent;

    protected override void OnEnter()
    {
        var children = zonesSystem.Find(parentZoneId.Value)?.Hierarchy.Children ?? [];
        var child = Choose([.. children.Where(child => child.IsBuilt && child.model.template.zoneType == childZoneType.Value)],
            selectRandom.Value);
        if (child is not null) storeChildZoneId.Value = child.model.id;
        SendEvent(child is not null ? onChildFoundEvent : onChildNotFoundEvent);
        Finish();
    }
}

public sealed class ZoneIsBuilt : ZoneFsmBaseAction
{
    public Variable<string> ZoneID = "";
    public GraphEvent? YesEvent, NoEvent;

    protected override void OnEnter()
    {
        SendEvent(zonesSystem.Find(ZoneID.Value) is { IsBuilt: true } ? YesEvent : NoEvent);
        Finish();
    }
}

/// <summary>The place that must be taken as well before work begins at this one.</summary>
public sealed class ZoneGetLinkedSlotId : ZoneSlotAction
{
    public Variable<int> storeLinkedSlotId = 0;
    public GraphEvent? onLinkedSlotEvent, onNoLinkedSlotEvent;

    protected override void Do(SlotController? slot)
    {
        var linked = slot?.view?.SlotDependency is { } view ? slot.ownerZone.Slots.FindSlot(view) : null;
        if (linked is not null) storeLinkedSlotId.Value = linked.model.id;
        SendEvent(linked is not null ? onLinkedSlotEvent : onNoLinkedSlotEvent);
    }
}

public sealed class ZoneCanUseSlot : ZoneSlotAction
{
    public GraphEvent? yesEvent, noEvent;

    protected override void Do(SlotController? slot) => SendEvent(slot is { CanStartUsing: true } ? yesEvent : noEvent);
}

public sealed class ZoneGetSlotAssociatedId : ZoneSlotAction
{
    public Variable<int> storeAssociatedId = 0;
    public GraphEvent? onAssociatedIdFoundEvent, onNoAssociatedIdFoundEvent;

    protected override void Do(SlotController? slot)
    {
        if (slot is { IsFree: false }) storeAssociatedId.Value = slot.PersonId;
        SendEvent(slot is { IsFree: false } ? onAssociatedIdFoundEvent : onNoAssociatedIdFoundEvent);
    }
}

public sealed class ZoneGetSlotAnimation : ZoneSlotAction
{
    public Variable<string> storeAnimationName = "";

    protected override void Do(SlotController? slot)
    {
        if (slot?.view is BaseSlotView view) storeAnimationName.Value = view.animationName;
    }
}

public sealed class ZoneGetSlotWorldPoint : ZoneSlotAction
{
    public Variable<Vector3> storeWorldPoint = Vector3.Zero;
    public Variable<Quaternion> storeRotation = Quaternion.Identity;

    protected override void Do(SlotController? slot)
    {
        if (slot?.view is { } view)
        {
            storeWorldPoint.Value = view.Position;
            storeRotation.Value = view.Rotation;
        }
    }
}

public sealed class ZoneAssignSlot : ZoneSlotAction
{
    public Variable<int> idToAssign = 0;

    protected override void Do(SlotController? slot) => With(slot, "assign", found => found.Associate(idToAssign.Value));
}

public sealed class ZoneFreeSlot : ZoneSlotAction
{
    protected override void Do(SlotController? slot) => With(slot, "free", found => found.Free());
}

public sealed class ZoneReachSlot : ZoneSlotAction
{
    protected override void Do(SlotController? slot) => With(slot, "reach", found => found.OnPersonReachesSlot());
}

public sealed class ZoneLeaveSlot : ZoneSlotAction
{
    protected override bool GoesOn => true;
    protected override void Do(SlotController? slot) => With(slot, "leave", found => found.OnPersonLeavesSlot());
}
