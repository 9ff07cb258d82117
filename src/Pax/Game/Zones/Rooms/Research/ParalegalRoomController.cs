namespace Torvane.Pax.Game;

/// <summary>
/// A room with <see cref="CubicleController"/>s. This game never creates such a room, and no code adds cubicles to it, so
/// <see cref="GetFreeCubicle"/> always returns null.
/// </summary>
public sealed class ParalegalRoomController(PaxZoneModel model) : PaxZoneController(model)
{
    private readonly List<CubicleController> _cubicles = [];

    public bool IsAnyCubicleFree => GetFreeCubicle() is not null;
    public bool CanUseCubicle => IsBuilt && IsAnyCubicleFree;

    public CubicleController? GetFreeCubicle() => _cubicles.Find(cubicle => cubicle is { IsBuilt: true, IsFree: true });
}
