using System.Numerics;

namespace Torvane.Zones;

public sealed class SlotModel(int id)
{
    public const int NO_PERSON_ID = -1;

    /// <summary>The slot's index in its zone.</summary>
    public readonly int id = id;
    public int personId = NO_PERSON_ID;
    public bool isPersonInSlot;
}

public interface ISlotView
{
    /// <summary>What the slot is used for. Each game defines its own numbers; in this one they are those of `eSlotType`.</summary>
    int Type { get; }
    Vector3 Position { get; }
    Quaternion Rotation { get; }

    /// <summary>
    /// Another slot whose person must also be there before work begins at this one, such as the client's chair for the lawyer's desk. Null for
    /// none.
    /// </summary>
    ISlotView? SlotDependency { get; }
}

public interface ISlotEventsListener
{
    void OnSlotAssigned(SlotController slot);
    void OnSlotFreed(SlotController slot);
    void OnViewBinded(SlotController slot);
}

/// <summary>A place in a zone where one person stands, sits or works.</summary>
public sealed class SlotController(ZoneController ownerZone, SlotModel model, ISlotEventsListener? listener)
{
    public readonly ZoneController ownerZone = ownerZone;
    public readonly SlotModel model = model;

    public ISlotView? view { get; private set; }
    public bool IsFree => model.personId == SlotModel.NO_PERSON_ID;
    public int PersonId => model.personId;
    public int Type => view?.Type ?? 0;
    public string ZoneType => ownerZone.model.template.zoneType;
    public bool HasDependency => view?.SlotDependency is not null;
    public bool IsPersonInSlotDependency => !HasDependency || FindLinkedSlot() is { model.isPersonInSlot: true };

    /// <summary>Whether the people of this slot and of all slots on which it depends are in their places. Not used in this game.</summary>
    public bool CanStartUsing => AreAllInPlace(mostSlots: ownerZone.Slots.Slots.Count);

    /// <param name="mostSlots">Ends the search after this many slots, since more than two may depend on each other in a circle.</param>
    private bool AreAllInPlace(int mostSlots)
    {
        if (mostSlots == 0 || !model.isPersonInSlot) return false;
        if (!HasDependency) return true;
        if (FindLinkedSlot() is not { } linked) return false;
        var dependOnEachOther = linked.view?.SlotDependency == view;
        return dependOnEachOther ? linked.model.isPersonInSlot : linked.AreAllInPlace(mostSlots - 1);
    }

    /// <summary>Reserves the slot for this person, in place of anybody who had it before.</summary>
    public void Associate(int personId)
    {
        model.personId = personId;
        listener?.OnSlotAssigned(this);
    }

    public void Free()
    {
        model.isPersonInSlot = false;
        model.personId = SlotModel.NO_PERSON_ID;
        listener?.OnSlotFreed(this);
    }

    public void OnPersonReachesSlot() => model.isPersonInSlot = true;
    public void OnPersonLeavesSlot() => model.isPersonInSlot = false;

    public void BindView(ISlotView slotView)
    {
        view = slotView;
        listener?.OnViewBinded(this);
    }

    public void UnbindView() => view = null;

    private SlotController? FindLinkedSlot() => view?.SlotDependency is { } linked ? ownerZone.Slots.FindSlot(linked) : null;
}
