using System.Numerics;
using Pax.Engine;

namespace Pax.Tests.Engine;

public sealed class PathTests : SceneTest
{
    private readonly List<Vector3> _way = [];

    /// <summary>
    /// Creates a street (z from 0 to 2), a hall beside it (x from 4 to 6) and a room with walls (x from 6 to 12). Its only door leads to the
    /// hall, although it touches the street, too.
    /// </summary>
    public PathTests()
    {
        Put("street", 0, 0).Add(new Ground(20, 2));
        Put("hall", 4, 2).Add(new Ground(2, 8));
        Put("room", 6, 2).Add(new Ground(6, 8, hasWalls: true));
        Put("door", 6, 8).Add<Doorway>();
    }

    private SceneObject Put(string name, float x, float z)
    {
        var thing = Scene.AddChild(name);
        thing.LocalPosition = new(x, 0, z);
        return thing;
    }

    private string? Find(float x, float z, float toX, float toZ, float lane = 0) => World.Paths.Find(new(x, 0, z), new(toX, 0, toZ), lane, _way);

    private float Length => _way.Zip(_way.Skip(1), Vector3.Distance).Sum();

    [Fact]
    public void A_way_is_straight_and_bends_only_near_corners()
    {
        Assert.Null(Find(1, 1, 19, 0.5f));
        Assert.Equal([new(1, 0, 1), new(19, 0, 0.5f)], _way);

        Assert.Null(Find(12, 1, 5, 6));
        Assert.Equal([new(12, 0, 1), new(5.75f, 0, 1.75f), new(5, 0, 6)], _way);

        // Straight from the street through the hall to its end.
        Assert.Null(Find(5, 1, 5, 9.5f));
        Assert.Equal(2, _way.Count);
    }

    [Fact]
    public void A_way_that_begins_or_ends_on_a_bed_changes_its_height_only_beside_the_bed()
    {
        Assert.Null(World.Paths.Find(new(1, 0.25f, 1), new(19, 0, 1), 0, _way));
        Assert.Equal([new(1, 0.25f, 1), new(1.5f, 0, 1), new(19, 0, 1)], _way);

        Assert.Null(World.Paths.Find(new(12, 0, 1), new(5, 0.25f, 6), 0, _way));
        Assert.Equal((4, 0, 0.25f), (_way.Count, _way[2].Y, _way[3].Y));
    }

    [Fact]
    public void A_room_with_walls_can_only_be_entered_through_a_door()
    {
        Assert.Null(Find(9, 1, 9, 3));
        Assert.Contains(_way, point => point.X is > 5.7f and < 6.3f && point.Z is > 7.4f and < 8.6f);
        Assert.InRange(Length, 14, 15.5);

        Put("second door", 11, 2).Add<Doorway>();
        Assert.Null(Find(9, 1, 9, 3));
        Assert.InRange(Length, 4, 5);

        foreach (var door in World.Scenes.FindAll<Doorway>()) door.Object.Destroy();
        Assert.Contains("no way", Find(9, 1, 9, 3));
        Assert.Contains("no ground", Find(9, 1, 9, 30));
        Assert.Empty(_way);
    }

    [Fact]
    public void People_walk_around_furniture_or_straight_through_it_if_it_blocks_every_way()
    {
        var desk = Put("desk", 9, 7);
        desk.Add(new Model(Sculptor.Make(s => s.Box(0, 0, 0, 2, 1, 1, Color.White))));
        desk.Add<Obstacle>();
        Assert.Null(Find(9, 9, 9, 5));
        Assert.Equal(4, _way.Count);
        Assert.Equal(1.2, Math.Abs(_way[1].X - 9), 0.02);
        Assert.Equal(7.7, _way[1].Z, 0.02);

        Assert.Null(Find(9, 9, 9, 7));
        Assert.Equal(2, _way.Count);

        desk.LocalScale = new(4, 1, 1);
        World.Paths.Rebuild();
        Assert.Null(Find(9, 9, 9, 5));
        Assert.Equal(2, _way.Count);
    }

    [Fact]
    public void People_walk_around_a_corner_at_different_distances()
    {
        Find(12, 1, 5, 6);
        var close = _way[1];
        Find(12, 1, 5, 6, lane: 1);
        Assert.NotEqual(close, _way[1]);
        Assert.InRange(_way[1].X, 4.25f, 5.75f);
    }

    [Fact]
    public void A_request_for_a_path_is_answered_in_a_later_frame_unless_it_is_cancelled()
    {
        var answers = new List<string>();
        var seeker = Put("walker", 1, 1).Add<Seeker>(s => s.Completed = found => answers.Add(found.Error ?? $"{found.Points.Count} points"));
        World.Paths.Rebuilt += () => throw new InvalidOperationException();
        seeker.Ask(new(1, 0, 1), new(5, 0, 9));
        Assert.Empty(answers);
        World.Step(0.02f);
        Assert.Equal(["3 points"], answers);

        seeker.Ask(new(1, 0, 1), new(5, 0, 9));
        seeker.Cancel();
        World.Step(0.02f);
        Assert.Single(answers);
    }

    [Fact]
    public void A_person_who_asks_for_ways_all_the_time_does_not_hold_up_others()
    {
        var answers = new int[40];
        for (var i = 0; i < answers.Length; i++)
        {
            var number = i;
            Put("walker", 1, 1).Add<Seeker>(s => s.Completed = _ =>
            {
                answers[number]++;
                s.Ask(new(1, 0, 1), new(5, 0, 9));
            }).Ask(new(1, 0, 1), new(5, 0, 9));
        }
        for (var frame = 0; frame < 9; frame++) World.Step(0.02f);
        Assert.All(answers, count => Assert.InRange(count, 2, 5));
    }

    [Fact]
    public void A_person_who_asks_for_a_way_in_the_frame_of_his_creation_gets_one()
    {
        var hasWay = false;
        Put("gate", 1, 1).Add(new FirstFrame(() =>
            Put("newcomer", 1, 1).Add<Seeker>(s => s.Completed = _ => hasWay = true).Ask(new(1, 0, 1), new(5, 0, 9))));
        Put("walker", 1, 1).Add<Seeker>().Ask(new(1, 0, 1), new(5, 0, 9));
        World.Step(0.02f);
        World.Step(0.02f);
        Assert.True(hasWay);
    }

    private sealed class FirstFrame(Action call) : Component, IFrame
    {
        public void OnFrame(float seconds)
        {
            if (World.Clock.Frame == 1) call();
        }
    }
}
