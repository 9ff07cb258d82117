using Pax.Engine;

namespace Torvane.Pax.Game.City;

/// <summary>Checks that rooms in <see cref="LindenStreet"/> don't overlap, each door opens on a path, and each place has a known kind.</summary>
internal sealed class PlotsCheck : IContentCheck
{
    public void Run(ContentReport report)
    {
        var rooms = LindenStreet.Plots.Where(plot => plot.Parent == "").ToList();
        foreach (var room in rooms)
        {
            foreach (var other in rooms.TakeWhile(other => other != room))
                if (room.Ground.Overlaps(other.Ground))
                    report.Fault($"{nameof(LindenStreet)}.cs", $"The ground of {room.Id} overlaps that of {other.Id}");
            foreach (var door in room.Doors)
                if (!LindenStreet.Paths.Any(path => path.Ground.Contains(room.GroundBefore(door).Center)))
                    report.Fault($"{nameof(LindenStreet)}.cs", $"The {door.Side} door of {room.Id} must open on a path, or nobody gets in");
        }
        foreach (var plot in LindenStreet.Plots)
            foreach (var place in Places.Of(plot))
                if (place.Kind is not ("QueueEntry" or "QueueLine") && !Enum.IsDefined(typeof(eSlotType), place.Kind))
                    report.Fault($"{nameof(Places)}.cs",
                        $"The kind of a place in {plot.Id} is {place.Kind}, but must be QueueEntry, QueueLine or a member of {nameof(eSlotType)}");
    }
}
