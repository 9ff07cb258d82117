namespace Torvane.Pax.Game;

/// <summary>
/// A room with <see cref="CubicleController"/>s. <see cref="PaxZoneControllerFactory"/> makes none for any table, and nothing adds a
/// cubicle, so <see cref="GetFreeCubicle"/> always gives null.
/// </summary>
public sealed class ParalegalRoomController(PaxZoneModel model) : PaxZoneController(model)
{
    private readonly List<CubicleController> _cubicles = [];

    public bool IsAnyCubicleFree => GetFreeCubicle() is not null;
    public bool CanUseCubicle => IsBuilt && IsAnyCubicleFree;

    public CubicleController? GetFreeCubicle() => _cubicles.Find(cubicle => cubicle is { IsBuilt: true, IsFree: true });
}
