using System.Numerics;
using Pax.Engine;
using Torvane.Modules.People.Runtime.Secondary;
using Torvane.People.Fsm;
using Torvane.Walk;

namespace Pax.Tests.People;

public sealed class WalkTests : IDisposable
{
    private readonly Crowd _crowd = new();

    public void Dispose() => _crowd.Dispose();

    private static Vector3 At(float x, float z) => new(x, 0, z);

    private static void AssertNear(Vector3 expected, PeopleController person)
    {
        var position = person.BaseView!.Position;
        Assert.True(Vector3.Distance(expected, position) < 0.02f, $"{position} instead of {expected}");
    }

    [Fact]
    public void Somebody_walks_from_point_to_point_at_their_speed_and_turns_towards_each()
    {
        var person = _crowd.Add(At(1, 1));
        person.Navigation!.MoveThrough([At(1, 1), At(5, 1), At(5, 9)]);

        _crowd.Play(1);
        AssertNear(At(3, 1), person);
        Assert.True(person.BaseView!.Transform.Forward.X > 0.99f);
        _crowd.Play(3);
        AssertNear(At(5, 5), person);
        Assert.True(person.BaseView.Transform.Forward.Z > 0.99f);
        Assert.True(person.BaseView.IsMoving);
        _crowd.Play(2.1f);
        AssertNear(At(5, 9), person);
        Assert.False(person.BaseView.IsMoving);
    }

    [Fact]
    public void A_long_frame_ends_one_piece_of_the_way_and_the_walker_waits_at_its_end()
    {
        var person = _crowd.Add(At(1, 1));
        person.Navigation!.MoveThrough([At(1, 1), At(2, 1), At(2, 2), At(2, 8)]);
        _crowd.Step(1.1f);
        AssertNear(At(2, 1), person);
        _crowd.Step(0.01f);
        AssertNear(At(2, 2), person);
        _crowd.Step(0.01f);
        AssertNear(At(2, 2.24f), person);
    }

    [Fact]
    public void Pause_speed_teleport_and_removal_work_in_mid_walk()
    {
        var person = _crowd.Add(At(1, 1));
        var walk = person.BaseView!.Walk!;
        person.Navigation!.MoveTo(At(41, 1));
        _crowd.Play(1);
        AssertNear(At(3, 1), person);

        walk.Pause();
        walk.ApplyNewSpeed(4);
        _crowd.Play(3);
        AssertNear(At(3, 1), person);
        walk.Resume();
        _crowd.Play(1);
        AssertNear(At(7, 1), person);
        walk.ApplyNewSpeed(1);
        _crowd.Play(1);
        AssertNear(At(8, 1), person);
        walk.FinishInstantly(fireEvents: true);
        AssertNear(At(41, 1), person);
        Assert.False(person.BaseView.IsMoving);

        // The way to the next point is still being looked for when the person is put elsewhere.
        person.Navigation.MoveTo(At(41, 1));
        person.Navigation.Teleport(At(20, 20), Quaternion.Identity);
        _crowd.Play(1);
        AssertNear(At(20, 20), person);

        person.Navigation.MoveTo(At(41, 1));
        _crowd.Play(1);
        person.DespawnFromWorld();
        person.SpawnInWorld();
        var view = person.BaseView!;
        view.Position = At(3, 3);
        _crowd.Play(1);
        AssertNear(At(3, 3), person);

        person.Navigation.MoveTo(At(41, 1));
        _crowd.Play(1);
        _crowd.People.Despawn(person.model.id);
        _crowd.Play(1);
        Assert.False(view.Transform.IsActive);
        Assert.Empty(_crowd.Errors);

        var next = _crowd.Add(At(1, 1));
        Assert.Same(view, next.BaseView);
        next.Navigation!.MoveTo(At(9, 1));
        _crowd.Play(1);
        AssertNear(At(3, 1), next);
    }

    [Fact]
    public void Whoever_hears_the_end_of_a_walk_may_begin_the_next_one_at_once()
    {
        var person = _crowd.Add(At(1, 1));
        var listener = new Rounds();
        person.Navigation!.AddExternalEventsListener(listener);
        person.Navigation.MoveThrough([At(1, 1), At(2, 1)]);
        _crowd.Play(0.8f);
        Assert.Equal(1, listener.Count);
        Assert.InRange(person.BaseView!.Position.X, 1.3f, 1.7f);
        Assert.True(person.BaseView.IsMoving);
        _crowd.Play(0.5f);
        Assert.Equal(2, listener.Count);
    }

    private sealed class Rounds : IPeopleNavigationEventsListener
    {
        public int Count;
        public void OnTargetPointReached(PeopleController person)
        {
            Count++;
            person.Navigation!.MoveThrough([At(1, 1), At(2, 1)]);
        }
    }

    /// <summary>Arrives, and is sent on by the graph before anybody else hears of the arrival.</summary>
    private sealed class GoOn : PeopleFsmBaseAction, IPeopleNavigationEventsListener
    {
        public required List<Vector3> Arrived;

        protected override void OnEnterInternal()
        {
            Person.Navigation!.AddExternalEventsListener(this);
            Person.Navigation.MoveTo(At(9, 1));
        }

        public void OnTargetPointReached(PeopleController person) => Arrived.Add(person.BaseView!.Position);
    }

    /// <summary>The answer comes in a later frame; until then there is no way to stop on, nor an end of it.</summary>
    [Fact]
    public void Whoever_is_held_up_while_a_way_is_looked_for_never_waits_for_ever()
    {
        using var crowd = new Crowd(() =>
        {
            var graph = new PeopleGraph();
            graph.State("Go", new PeopleMoveToPoint { worldPoint = At(3, 1) }).On("NAVIGATION_COMPLETED", "There");
            graph.State("There");
            return graph;
        });
        PeopleController[] people = [crowd.Add(At(1, 1)), crowd.Add(At(1, 1))];
        crowd.People.Tick(0.01f);
        people[0].BaseView!.Walk!.Pause();
        people[1].BaseView!.Walk!.FinishInstantly(fireEvents: true);
        crowd.Play(3);
        Assert.All(people, person => Assert.Equal("There", ((StateMachine)person.Fsm!).CurrentState));
    }

    [Fact]
    public void Whoever_sends_somebody_on_hears_only_the_end_of_the_new_walk()
    {
        var arrived = new List<Vector3>();
        using var crowd = new Crowd(() =>
        {
            var graph = new PeopleGraph();
            graph.State("First", new PeopleMoveToPoint { worldPoint = At(3, 1) }).On("NAVIGATION_COMPLETED", "Second");
            graph.State("Second", new GoOn { Arrived = arrived });
            return graph;
        });
        crowd.Add(At(1, 1));
        crowd.Play(3);
        Assert.Empty(arrived);
        crowd.Play(2);
        Assert.Equal([At(9, 1)], arrived);
    }

    [Fact]
    public void A_turn_is_over_once_the_person_is_sent_off_put_elsewhere_or_taken_out_of_the_world()
    {
        var person = _crowd.Add(At(1, 1));
        var listener = new Rounds();
        person.Navigation!.AddExternalEventsListener(listener);

        // The turn would end before the way is found.
        person.Navigation.Look(person.BaseView!.Rotation);
        person.Navigation.MoveTo(At(9, 1));
        person.Tick(0.01f);
        Assert.True(person.BaseView.IsMoving);
        person.Navigation.Stop();

        var back = Directions.Facing(Vector3.UnitZ);
        person.Navigation.Look(back);
        person.Tick(0.1f);
        person.Navigation.Teleport(At(1, 1), Quaternion.Identity);
        _crowd.Play(1);
        Assert.Equal(Quaternion.Identity, person.BaseView.Rotation);

        person.Navigation.Look(back);
        person.DespawnFromWorld();
        person.SpawnInWorld();
        _crowd.Play(1);
        Assert.Equal(0, listener.Count);
    }

    [Fact]
    public void A_way_of_thousands_of_points_begins_at_its_first()
    {
        var person = _crowd.Add(At(1, 1));
        person.Navigation!.MoveThrough([.. Enumerable.Range(0, 3000).Select(i => At(1 + i * 0.5f, 1))]);
        _crowd.Play(1);
        AssertNear(At(3, 1), person);
    }

    [Fact]
    public void After_weeks_on_the_clock_a_step_is_as_long_as_on_the_first_day()
    {
        _crowd.Walk.Initialize(3_000_000);
        var person = _crowd.Add(At(1, 1));
        person.Navigation!.MoveThrough([At(1, 1), At(50, 1)]);
        for (var i = 0; i < 100; i++) _crowd.Step(0.01f);
        AssertNear(At(3, 1), person);
    }

    [Fact]
    public void Without_a_free_place_nobody_shares_one_but_ends_each_walk_at_once()
    {
        var first = _crowd.Add(At(1, 1));
        while (_crowd.Walk.CanCreateMoreUnits) _crowd.Walk.AddNewUnit(first.BaseView!.Walk!);

        var late = _crowd.Add(At(2, 2));
        Assert.Equal(UnitWalkController.NO_JOB_HANDLE, late.BaseView!.Walk!.JobHandle);
        Assert.Contains("MAX SIMULTANEOUS PEOPLE", Assert.Single(_crowd.Errors));

        var listener = new Rounds();
        late.Navigation!.AddExternalEventsListener(listener);
        late.Navigation.MoveTo(At(9, 9));
        _crowd.Play(0.1f);
        Assert.True(listener.Count > 0);
        AssertNear(At(2, 2), late);
    }

    [Fact]
    public void With_curves_a_corner_becomes_a_bow_and_the_walker_looks_along_it()
    {
        var view = _crowd.Add(At(1, 1)).BaseView!;
        var walk = new UnitWalkController(null, view, view, useCurves: true);
        walk.Initialize(_crowd.Walk);
        walk.MoveWithPath([At(1, 1), At(11, 1), At(11, 11), At(11.1f, 20)]);

        // 8.6 m to the bow, and half of its 1.98 m.
        _crowd.Walk.StartJob(4.31f);
        _crowd.Walk.ProcessEvents();
        _crowd.Walk.StartJob(0.485f);
        Assert.True(Vector3.Distance(At(10.65f, 1.35f), view.Position) < 0.02f);
        Assert.Equal(view.Transform.Forward.X, view.Transform.Forward.Z, 0.01);
        _crowd.Walk.ProcessEvents();
        _crowd.Walk.StartJob(1);
        Assert.Equal(11, view.Position.X, 0.01);
    }

    [Fact]
    public void A_way_between_points_with_names_is_found_once_and_kept_across_runs()
    {
        var view = _crowd.Add(At(1, 1)).BaseView!;
        view.Walk!.MoveWithPathfinding(At(1, 1), At(5, 1), "door", "desk");
        _crowd.Play(2.2f);
        _crowd.Walk.Cache.Save();
        var cache = new UnitWalkCache(_crowd.World);
        cache.Load();
        Assert.Equal(At(5, 1), Assert.Single(cache.GetFromCache("door", "desk")!).End);

        _crowd.World.Scenes.FindAll<Ground>()[0].Object.Destroy();
        view.Position = At(1, 1);
        view.Walk.MoveWithPathfinding(At(1, 1), At(5, 1), "door", "desk");
        _crowd.Play(1);
        Assert.Equal(3, view.Position.X, 0.01);
        Assert.Empty(_crowd.Errors);
    }
}
