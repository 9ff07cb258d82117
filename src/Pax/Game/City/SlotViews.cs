using System.Numerics;
using Pax.Engine;
using Torvane.Pax.Game.City;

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

/// <summary>A guest's place in an area. A plus floats over it while the player can send somebody there.</summary>
public sealed class PetClickableSlotView : SlotView
{
    private const float Height = 0.5f;

    private SceneObject _plus = null!;
    private Func<bool>? _isOffered;

    public void SetData(Func<bool> isOffered)
    {
        _isOffered = isOffered;
        Refresh();
    }

    public void Refresh() => _plus.ActiveSelf = _isOffered?.Invoke() == true;

    protected override void OnCreated()
    {
        _plus = Object.AddChild("FreePlace", new Vector3(0, Height, 0));
        _plus.Layer = CityZone.TapLayer;
        _plus.ActiveSelf = false;
        _plus.Add(new Model(Garden.Plus) { CastsShadow = false });
        _plus.Add(new Collider { Center = new Vector3(0, -Height / 2, 0), Size = new Vector3(0.8f, Height + 0.4f, 0.7f) });
    }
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
