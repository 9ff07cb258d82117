namespace Torvane.Pax.Game;

/// <summary>A place where somebody stands, sits or works.</summary>
public sealed class SlotView : BaseSlotView
{
    public eSlotType slotType;

    /// <summary>What they do while the work here goes on; empty when that changes nothing.</summary>
    public string processAnimationName = "";

    public override int Type => (int)slotType;
}

/// <summary>Where a lawyer looks after a guest: a place for each of them at one piece of furniture.</summary>
public sealed class TreatmentSlotView : BaseSlotView
{
    public string roomElementId = "";
    public SlotView doctorSlot = null!;
    public SlotView petSlot = null!;

    /// <summary>It serves while nothing better is bought.</summary>
    public bool isDefault;

    public override int Type => (int)eSlotType.Treatment;
}
