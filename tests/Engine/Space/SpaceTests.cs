using System.Numerics;
using Pax.Engine;

namespace Pax.Tests.Engine;

public sealed class SpaceTests : SceneTest
{
    private readonly List<string> _touches = [];

    /// <summary>Records the colliders that its own one begins ("+name") and ceases ("-name") to touch.</summary>
    private sealed class Recorder : Component, ITouched
    {
        public required List<string> Touches;
        public Action? AtBeginning;
        public void OnTouchEnds(Collider other) => Touches.Add($"{Name} -{other.Name}");

        public void OnTouchBegins(Collider other)
        {
            Touches.Add($"{Name} +{other.Name}");
            AtBeginning?.Invoke();
        }
    }

    private Collider Put(string name, Vector3 place, Action<Collider> prepare)
    {
        var thing = Scene.AddChild(name);
        thing.LocalPosition = place;
        thing.Add(new Recorder { Touches = _touches });
        return thing.Add(prepare);
    }

    private string TouchesOfNextFrame()
    {
        World.Step(0.02f);
        return _touches.TakeAll();
    }

    [Fact]
    public void A_collider_that_is_a_volume_notices_people_who_enter_or_leave_it_or_disappear_inside()
    {
        var door = Put("door", new(10, 0, 0), box =>
        {
            box.IsVolume = true;
            box.Size = new(4, 2, 1);
        });
        var ana = Put("ana", new(0, 0, 0), box => box.IsNoticedByVolumes = true);
        var leo = Put("leo", new(8.5f, 0, 0), box => box.IsNoticedByVolumes = true);
        Assert.Equal("leo +door, door +leo", TouchesOfNextFrame());

        door.Object.Turn(90);
        ana.Object.Position = new(10, 0, 1.5f);
        Assert.Equal("ana +door, door +ana, leo -door, door -leo", TouchesOfNextFrame());

        ana.Object.ActiveSelf = false;
        Assert.Equal("ana -door, door -ana", TouchesOfNextFrame());
        ana.Object.ActiveSelf = true;
        Assert.Equal("ana +door, door +ana", TouchesOfNextFrame());
        door.Object.Destroy();
        Assert.Equal("door -ana, ana -door", TouchesOfNextFrame());
        Assert.Empty(ana.Touched);
    }

    [Fact]
    public void A_volume_notices_who_is_inside_after_its_box_has_changed()
    {
        var door = Put("door", default, box => box.IsVolume = true);
        Put("ana", new(2, 0, 0), box => box.IsNoticedByVolumes = true);
        World.Play(0.1);
        Assert.Empty(door.Touched);

        door.Size = new(5);
        World.Play(0.1);
        Assert.Single(door.Touched);
        door.Center = new(-1, 0, 0);
        World.Play(0.1);
        Assert.Empty(door.Touched);
        door.Object.LocalScale = new(2);
        World.Play(0.1);
        Assert.Single(door.Touched);
    }

    /// <summary>Each object has two recorders. The first one of the actor hides an object when the touch begins.</summary>
    [Theory]
    [InlineData("ana", "ana", "ana +door, ana -door")]
    [InlineData("ana", "door", "ana +door, ana -door")]
    [InlineData("door", "ana", "ana +door, ana +door, door +ana, ana -door, ana -door, door -ana")]
    public void A_component_is_told_that_a_touch_ends_only_if_it_was_told_of_its_beginning(string actor, string hidden, string touches)
    {
        Put("door", default, box => box.IsVolume = true);
        Put("ana", default, box => box.IsNoticedByVolumes = true);
        foreach (var thing in Scene.Children) thing.Add(new Recorder { Touches = _touches });
        var disappearing = World.Scenes.FindObject(hidden)!;
        World.Scenes.FindObject(actor)!.Get<Recorder>()!.AtBeginning = () => disappearing.ActiveSelf = false;
        Assert.Equal(touches, TouchesOfNextFrame());
    }

    [Fact]
    public void A_ray_finds_the_colliders_of_one_layer_nearest_first()
    {
        Put("far", new(0, 0, -20), _ => { }).Object.Layer = "Gameplay";
        Put("near", new(0, 0, -5), box =>
        {
            box.IsVolume = true;
            box.Size = new(3, 3, 0.1f);
        }).Object.Layer = "Gameplay";
        Put("other layer", new(0, 0, -2), _ => { });
        Put("aside", new(2, 0, -8), _ => { }).Object.Layer = "Gameplay";
        Put("off", new(0, 0, -3), box => box.Enabled = false).Object.Layer = "Gameplay";

        var hits = World.Space.Cast(new Ray(Vector3.Zero, -Vector3.UnitZ), "Gameplay");

        Assert.Equal(["near", "far"], hits.Select(hit => hit.Name));
        Assert.Equal(["other layer"], World.Space.Around(new(0, 1.4f, -2), 1).Select(found => found.Name));
    }
}
