namespace Pax.Engine;

/// <summary>The walkable ground of a world, and the shortest ways over it.</summary>
public sealed partial class Paths(World world)
{
    /// <summary>So many walkers get their way in a frame; the others in the next ones.</summary>
    private const int MostInFrame = 15;

    /// <summary>What walkers keep away from walls and corners, and from furniture.</summary>
    private const float Margin = 0.25f, NarrowMargin = 0.18f;

    private readonly List<Ground> _grounds = [];
    private readonly List<Doorway> _doorways = [];
    private readonly List<Obstacle> _obstacles = [];
    private readonly List<Floor> _floors = [];
    private readonly List<Passage> _passages = [];
    private bool _isOld = true;
    private readonly Queue<(Seeker Seeker, int Question)> _line = new();
    private readonly List<(Seeker Seeker, int Question)> _served = new(MostInFrame);
    private long _frame;

    /// <summary>Told after each look at the whole ground.</summary>
    public event Action? Rebuilt;

    /// <summary>Looks at the whole ground anew. What is switched on or off is noticed without; what was moved is not.</summary>
    public void Rebuild()
    {
        _isOld = false;
        _floors.Clear();
        _passages.Clear();
        foreach (var ground in _grounds) _floors.Add(new Floor(ground));
        var furniture = _obstacles.ConvertAll(obstacle => obstacle.Area);
        foreach (var floor in _floors)
        {
            Furnish(floor, furniture);
            foreach (var next in _floors)
                for (var axis = 0; axis < 2; axis++)
                    if (Math.Abs(floor.Area.Max[axis] - next.Area.Min[axis]) < 0.05f) Connect(floor, next, axis);
        }
        world.Log.Tell(Rebuilt, static listener => listener(), "Whoever looks at the ground");
    }

    internal void Queue(Seeker seeker, int question) => _line.Enqueue((seeker, question));

    /// <summary>First come, first served: whoever asks again and again stands behind the others each time.</summary>
    internal bool IsTurnOf(Seeker seeker)
    {
        if (_frame != world.Clock.Frame)
        {
            _frame = world.Clock.Frame;

            // Who came into the world in the last frame had no turn in it.
            foreach (var (served, question) in _served)
                if (served.Asks(question)) _line.Enqueue((served, question));
            _served.Clear();
            for (var left = _line.Count; left > 0 && _served.Count < MostInFrame; left--)
            {
                var next = _line.Dequeue();
                if (!next.Seeker.Asks(next.Question)) continue;
                if (next.Seeker.IsLive) _served.Add(next);
                else _line.Enqueue(next);
            }
        }
        foreach (var (served, _) in _served)
            if (served == seeker) return true;
        return false;
    }

    internal void Add(Ground ground) { _grounds.Add(ground); _isOld = true; }
    internal void Remove(Ground ground) { _grounds.Remove(ground); _isOld = true; }
    internal void Add(Doorway doorway) { _doorways.Add(doorway); _isOld = true; }
    internal void Remove(Doorway doorway) { _doorways.Remove(doorway); _isOld = true; }
    internal void Add(Obstacle obstacle) { _obstacles.Add(obstacle); _isOld = true; }
    internal void Remove(Obstacle obstacle) { _obstacles.Remove(obstacle); _isOld = true; }

    private static void Furnish(Floor floor, List<Box> furniture)
    {
        var boxes = furniture.FindAll(floor.Area.Overlaps).ConvertAll(box => box.Grown(NarrowMargin));
        if (boxes.Count > 0) floor.Clutter = new Clutter(floor.Area.Grown(-NarrowMargin), boxes);
    }

    /// <summary>One floor ends where the next begins: people pass all along, or by the doorways if there is a wall.</summary>
    private void Connect(Floor floor, Floor next, int axis)
    {
        var edge = next.Area.Min[axis];
        var along = 1 - axis;
        var from = Math.Max(floor.Area.Min[along], next.Area.Min[along]);
        var to = Math.Min(floor.Area.Max[along], next.Area.Max[along]);
        if (!floor.HasWalls && !next.HasWalls) Open(floor, next, axis, from, to);
        else
            foreach (var doorway in _doorways)
            {
                var middle = Box.Flat(doorway.Object.Position);
                var half = doorway.Width / 2;
                if (Math.Abs(middle[axis] - edge) < Margin && middle[along] > from && middle[along] < to)
                    Open(floor, next, axis, Math.Max(from, middle[along] - half), Math.Min(to, middle[along] + half));
            }
    }

    private void Open(Floor floor, Floor next, int axis, float from, float to)
    {
        if (to <= from) return;
        var margin = Math.Min(Margin, (to - from) / 2);
        var near = GateAt(next.Area.Min[axis] - Margin);
        var far = GateAt(next.Area.Min[axis] + Margin);
        Add(floor, new Passage(near, far, next));
        Add(next, new Passage(far.Turned, near.Turned, floor));

        Gate GateAt(float edge) => axis == 0
            ? new(new(edge, to - margin), new(edge, from + margin))
            : new(new(from + margin, edge), new(to - margin, edge));
    }

    private void Add(Floor floor, Passage passage)
    {
        floor.Passages.Add(passage);
        _passages.Add(passage);
    }
}
