using System.Numerics;
using Pax.Engine;

namespace Torvane.Pax.Game.City;

/// <summary>No two rooms stand on the same ground, each door opens on a path, and each place in a room has a known kind.</summary>
internal sealed class PlotsCheck : IContentCheck
{
    /// <summary>How far before a door its path must be, in metres.</summary>
    private const float Step = 0.4f;

    public void Run(ContentReport report)
    {
        var rooms = LindenStreet.Plots.Where(plot => plot.Parent == "").ToList();
        foreach (var room in rooms)
        {
            foreach (var other in rooms.TakeWhile(other => other != room))
                if (room.Ground.Within(other.Ground) is { Width: > 0, Height: > 0 })
                    report.Fault($"{nameof(LindenStreet)}.cs", $"The ground of {room.Id} overlaps that of {other.Id}");
            foreach (var door in room.Doors)
                if (!LindenStreet.Paths.Any(path => path.Ground.Contains(PointBefore(door, room.Ground))))
                    report.Fault($"{nameof(LindenStreet)}.cs", $"The {door.Side} door of {room.Id} must open on a path, or nobody gets in");
        }
        foreach (var plot in LindenStreet.Plots)
            foreach (var place in Places.Of(plot))
                if (place.Kind is not ("QueueEntry" or "QueueLine") && !Enum.IsDefined(typeof(eSlotType), place.Kind))
                    report.Fault($"{nameof(Places)}.cs",
                        $"The kind of a place in {plot.Id} is {place.Kind}, but must be QueueEntry, QueueLine or a member of {nameof(eSlotType)}");
    }

    private static Vector2 PointBefore(Door door, Rect room) => door.Side switch
    {
        Side.North => new(door.Middle, room.Y - Step),
        Side.South => new(door.Middle, room.Top + Step),
        Side.West => new(room.X - Step, door.Middle),
        _ => new(room.Right + Step, door.Middle),
    };
}
