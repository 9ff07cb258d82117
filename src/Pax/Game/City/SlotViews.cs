namespace Torvane.Pax.Game;

/// <summary>A place where somebody stands, sits or works.</summary>
public class SlotView : BaseSlotView
{
    public eSlotType slotType;

    public override int Type => (int)slotType;
}

/// <summary>A place that also says what people do there while the work goes on, and how long they rest in between.</summary>
public sealed class MiradorSlotView : SlotView
{
    /// <summary>Empty when the work changes nothing.</summary>
    public string processAnimationName = "";
    public bool waitForAnimationEnd;

    /// <summary>Seconds from one round to the next.</summary>
    public float minDelay = 3, maxDelay = 5;
}

/// <summary>A place for some animals only.</summary>
public sealed class PetSlotView : SlotView
{
    public ePetType type;
    public ePetBreed breed;
    public ePetSize size;

    /// <summary>The furniture that must be there for it; empty for none.</summary>
    public string roomElementId = "";

    public bool HasRoomElement => roomElementId != "";

    public bool IsAssignable(ePetType petType, ePetBreed petBreed, ePetSize petSize) =>
        (type == ePetType.ANY || type == petType) && (breed == ePetBreed.ANY || breed == petBreed)
        && (size == ePetSize.ANY || size == petSize);
}

/// <summary>Where a lawyer looks after a guest: a place for each of them at one piece of furniture.</summary>
public sealed class TreatmentSlotView : BaseSlotView
{
    public string roomElementId = "";
    public SlotView doctorSlot = null!;
    public SlotView petSlot = null!;

    /// <summary>It serves while nothing better is bought.</summary>
    public bool isDefault;

    /// <summary>The guest comes along behind the lawyer. Else he is just there.</summary>
    public bool hasToPickUpPet = true;

    public override int Type => (int)eSlotType.Treatment;
}
