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
    public void A_person_walks_from_point_to_point_at_its_speed_and_turns_towards_each()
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
    public void A_person_reaches_at_most_one_corner_of_a_path_in_a_long_frame_and_catches_up_in_the_next_frames()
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
    public void A_walking_person_can_be_paused_or_sped_up_and_can_be_teleported_or_removed()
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

        // The path is still being calculated when the person is teleported.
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
    public void A_listener_can_start_the_next_walk_when_it_is_told_of_an_arrival()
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

    /// <summary>Counts arrivals, and starts another walk at each.</summary>
    private sealed class Rounds : IPeopleNavigationEventsListener
    {
        public int Count;
        public void OnTargetPointReached(PeopleController person)
        {
            Count++;
            person.Navigation!.MoveThrough([At(1, 1), At(2, 1)]);
        }
    }

    /// <summary>Sets itself as the person's listener, starts a walk, and notes where the person arrives.</summary>
    private sealed class WalkOn : PeopleFsmBaseAction, IPeopleNavigationEventsListener
    {
        public required List<Vector3> Arrived;

        protected override void OnEnterInternal()
        {
            Person.Navigation!.AddExternalEventsListener(this);
            Person.Navigation.MoveTo(At(9, 1));
        }

        public void OnTargetPointReached(PeopleController person) => Arrived.Add(person.BaseView!.Position);
    }

    /// <summary>Until the path is calculated, in a later frame, there are no segments that could be paused or finished.</summary>
    [Fact]
    public void A_person_arrives_even_if_the_walk_is_paused_or_finished_while_the_path_is_calculated()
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
    public void A_listener_that_is_added_when_a_walk_ends_is_told_only_of_the_end_of_the_next_walk()
    {
        var arrived = new List<Vector3>();
        using var crowd = new Crowd(() =>
        {
            var graph = new PeopleGraph();
            graph.State("First", new PeopleMoveToPoint { worldPoint = At(3, 1) }).On("NAVIGATION_COMPLETED", "Second");
            graph.State("Second", new WalkOn { Arrived = arrived });
            return graph;
        });
        crowd.Add(At(1, 1));
        crowd.Play(3);
        Assert.Empty(arrived);
        crowd.Play(2);
        Assert.Equal([At(9, 1)], arrived);
    }

    [Fact]
    public void A_person_stops_turning_when_he_starts_to_walk_or_is_teleported_or_leaves_the_world()
    {
        var person = _crowd.Add(At(1, 1));
        var listener = new Rounds();
        person.Navigation!.AddExternalEventsListener(listener);

        // The turn would end before the path is calculated.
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
    public void A_path_of_thousands_of_points_is_walked_from_its_first_point()
    {
        var person = _crowd.Add(At(1, 1));
        person.Navigation!.MoveThrough([.. Enumerable.Range(0, 3000).Select(i => At(1 + i * 0.5f, 1))]);
        _crowd.Play(1);
        AssertNear(At(3, 1), person);
    }

    [Fact]
    public void A_person_walks_at_its_normal_speed_even_when_the_game_has_run_for_weeks()
    {
        _crowd.Walk.Initialize(3_000_000);
        var person = _crowd.Add(At(1, 1));
        person.Navigation!.MoveThrough([At(1, 1), At(50, 1)]);
        for (var i = 0; i < 100; i++) _crowd.Step(0.01f);
        AssertNear(At(3, 1), person);
    }

    [Fact]
    public void A_person_stays_put_and_ends_each_walk_at_once_if_the_walk_system_is_full()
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
    public void A_person_whose_walk_uses_curves_rounds_each_corner_and_looks_in_the_walking_direction()
    {
        var view = _crowd.Add(At(1, 1)).BaseView!;
        var walk = new UnitWalkController(null, view, view, useCurves: true);
        walk.Initialize(_crowd.Walk);
        walk.MoveWithPath([At(1, 1), At(11, 1), At(11, 11), At(11.1f, 20)]);

        // 8.6 m to the curve, and half of its 1.98 m.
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
    public void A_path_between_named_points_is_calculated_only_once_and_can_be_saved()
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
