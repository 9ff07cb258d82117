using System.Numerics;
using Pax.Engine;

namespace Torvane.Pax.Game.City;

/// <summary>
/// No two rooms stand on the same ground, each door opens on a path, and each place in them is for something: else nobody would get in,
/// or find it.
/// </summary>
internal sealed class PlotsCheck : IContentCheck
{
    private const float Step = 0.4f;

    public void Run(ContentReport report)
    {
        var rooms = LindenStreet.Plots.Where(plot => plot.Parent == "").ToList();
        foreach (var room in rooms)
        {
            foreach (var other in rooms.TakeWhile(other => other != room))
                if (room.Ground.Within(other.Ground) is { Width: > 0, Height: > 0 })
                    report.Fault(nameof(LindenStreet), $"{room.Id} stands on the ground of {other.Id}");
            foreach (var door in room.Doors)
                if (!LindenStreet.Paths.Any(path => path.Ground.Contains(PointBefore(door, room.Ground))))
                    report.Fault(nameof(LindenStreet), $"A door of {room.Id} opens on no path, so nobody gets in");
        }
        foreach (var plot in LindenStreet.Plots)
            foreach (var place in Places.Of(plot))
                if (place.Kind is not ("QueueEntry" or "QueueLine") && !Enum.IsDefined(typeof(eSlotType), place.Kind))
                    report.Fault(plot.Id, $"{nameof(Places)}.cs has a place for {place.Kind}, which is no {nameof(eSlotType)}");
    }

    private static Vector2 PointBefore(Door door, Rect room) => door.Side switch
    {
        Side.North => new(door.Middle, room.Y - Step),
        Side.South => new(door.Middle, room.Top + Step),
        Side.West => new(room.X - Step, door.Middle),
        _ => new(room.Right + Step, door.Middle),
    };
}
