using Pax.Engine;

namespace Pax.Tests.Engine;

public sealed class ScenesTests : SceneTest
{
    private readonly List<string> _seen = [];

    private sealed class Guest(List<string> seen) : Component, IFrame
    {
        protected override void OnFirstFrame() => seen.Add($"{Name} meets {Object.Parent!.Children.Count}");
        public void OnFrame(float seconds) { }
    }

    private IEnumerable<float> City(SceneObject scene)
    {
        scene.AddChild("Ana").Add(new Guest(_seen));
        yield return 0.3f;
        scene.AddChild("Leo").Add(new Guest(_seen));
        yield return 0.7f;
    }

    [Fact]
    public void A_scene_that_loads_over_frames_lives_once_it_is_whole()
    {
        World.Scenes.Add("City", City);
        var loading = World.Scenes.LoadOverFrames("City");
        World.Step(0.02f);
        Assert.Equal((0.7f, false), (loading.Progress, loading.IsDone));
        Assert.Empty(_seen);
        Assert.Null(World.Scenes.FindObject("Ana"));

        World.Play(0.1);
        Assert.True(loading.IsDone);
        Assert.Equal(["Ana meets 2", "Leo meets 2"], _seen);
        Assert.Equal("Test", World.Scenes.Active);
    }

    [Fact]
    public void A_scene_that_fails_or_is_closed_while_it_loads_leaves_nothing_and_keeps_nobody_waiting()
    {
        World.Scenes.Add("City", City);
        var closed = World.Scenes.LoadOverFrames("City");
        World.Scenes.Close("City");
        World.Scenes.Add("Ruin", scene => { scene.AddChild("wall"); throw new InvalidOperationException("no bricks"); });
        var failed = World.Scenes.LoadOverFrames("Ruin");
        World.Play(0.1);

        Assert.True(closed.IsDone && failed.IsDone);
        Assert.Equal([Scene], World.Scenes.Open);
        Assert.Contains("no bricks", Assert.Single(Errors));
    }

    [Fact]
    public void A_scene_alone_takes_the_place_of_all_others_and_one_that_is_destroyed_is_no_longer_open()
    {
        World.Scenes.Add("City", City);
        var city = World.Scenes.Load("City", alone: true)!;
        Assert.Equal((false, "City"), (Scene.Exists(), World.Scenes.Active));
        city.Destroy();
        Assert.False(World.Scenes.IsOpen("City"));
    }
}
