namespace Torvane.Pax.Game;

/// <summary>Where research would be handed out. No desk has been given to it yet, so none is ever free.</summary>
public sealed class ParalegalRoomController(PaxZoneModel model) : PaxZoneController(model)
{
    private readonly List<CubicleController> _cubicles = [];

    public bool IsAnyCubicleFree => GetFreeCubicle() is not null;
    public bool CanUseCubicle => IsBuilt && IsAnyCubicleFree;

    public CubicleController? GetFreeCubicle() => _cubicles.Find(cubicle => cubicle is { IsBuilt: true, IsFree: true });
}
