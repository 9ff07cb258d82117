using System.Numerics;
using Pax.Engine;

namespace Pax.Tests.Engine.Canvas;

public sealed class ParticlesTests : SceneTest
{
    private readonly SceneObject _canvas;

    public ParticlesTests() => _canvas = World.Open();

    /// <summary>The centre of each visible particle, in pixels.</summary>
    private Vector2[] Seen() =>
        [.. World.Painter.Paint().Vertices.Chunk(6).Select(quad => (quad[0].Position + quad[2].Position) / 2)];

    [Fact]
    public void A_burst_of_particles_flies_apart_and_disappears_and_can_be_played_again()
    {
        var burst = new Particles { Burst = 8, LifeSeconds = 1, Speed = (100, 100) };
        _canvas.Put("Burst", new Rect(200, 200, 0, 0)).Add(burst);
        World.Play(0.5);
        Assert.Equal(8, Seen().Length);
        Assert.All(Seen(), at => Assert.Equal(50, Vector2.Distance(at, new Vector2(200)), 1f));
        burst.Play();
        Assert.Equal(8, Seen().Length);

        World.Play(0.6);
        Assert.Empty(Seen());
        Assert.False(burst.IsPlaying);
        burst.Play();
        Assert.Equal(8, Seen().Length);
        burst.Object.ActiveSelf = false;
        Assert.Empty(Seen());
    }

    [Fact]
    public void A_stream_of_particles_leaves_a_trail_and_stops_together_with_the_streams_of_its_child_objects()
    {
        var comet = _canvas.Put("Comet", new Rect(100, 100, 0, 0));
        var stream = comet.Add(new Particles { PerSecond = 10, LifeSeconds = 2, Speed = (0, 0), StaysBehind = true });
        comet.Put("Glow", new Rect(0, 0, 0, 0)).Add(new Particles { PerSecond = 20, LifeSeconds = 1, Speed = (0, 0) });
        World.Play(1.04);
        comet.Area!.AnchoredPosition = new Vector2(300, 100);
        Assert.Equal([(100, 10), (300, 20)], Seen().CountBy(at => MathF.Round(at.X)).Select(at => ((int)at.Key, at.Value)));

        stream.Stop();
        World.Play(1.5);
        Assert.InRange(Seen().Length, 1, 9);
        World.Play(0.6);
        Assert.False(stream.IsPlaying);
    }

    [Fact]
    public void Particles_of_an_object_in_the_world_appear_where_the_camera_shows_that_object()
    {
        var camera = _canvas.Parent!.AddChild("Camera").Add<Camera>();
        var room = _canvas.Parent.AddChild("Room");
        room.Position = new Vector3(2, 1, -20);
        room.Add(new Particles { Burst = 1, Speed = (0, 0) });
        World.Step(0.02f);
        Assert.Equal(0, Vector2.Distance(camera.WorldToScreen(room.Position).AsVector2(), Assert.Single(Seen())), 1f);
    }
}
