using System.Numerics;
using Pax.Engine;

namespace Pax.Tests.Engine.Models;

public class ModelTests
{
    private static readonly Material s_gold = new("gold", Color.Hex("FFC93C"));

    [Fact]
    public void One_copy_wears_a_material_but_for_the_parts_that_are_named_and_gets_its_own_back()
    {
        var mesh = Sculptor.Make(s =>
        {
            s.Box(0, 0, 0, 1, 1, 1, Color.White);
            s.Part("window glass");
            s.Box(0, 1, 0, 1, 1, 1, Color.White);
        });
        var one = new Model(mesh);
        var other = new Model(mesh);

        one.Wear(s_gold, "shadow", "glass");
        Assert.Equal((s_gold, null), (one.MaterialOf(0), one.MaterialOf(1)));
        Assert.True(other.IsPlain);

        one.Wear(null);
        Assert.True(one.IsPlain);
    }

    [Fact]
    public void A_figure_passes_softly_from_one_pose_to_the_next()
    {
        using var world = new World();
        world.Scenes.Add("Stage", scene => scene.Add(new Figure(new Body([], default, 1, 1)) { Animation = "sit" }));
        var figure = world.Scenes.Load("Stage")!.Get<Figure>()!;
        world.Play(1);
        Assert.Equal(86, figure.Pose.LeftLeg, 3);

        figure.Animation = "idle";
        Assert.Equal(86, figure.Pose.LeftLeg, 3);
        world.Play(0.07);
        Assert.InRange(figure.Pose.LeftLeg, 20, 70);
        world.Play(0.2);
        Assert.Equal(0, figure.Pose.LeftLeg, 3);
    }

    /// <summary>The world's time in a float would have too few steps left by then.</summary>
    [Fact]
    public void A_figure_still_moves_smoothly_after_hours()
    {
        using var world = new World();
        world.Scenes.Add("Stage", scene => scene.Add(new Figure(new Body([], default, 1, 1)) { Animation = "walk" }));
        var figure = world.Scenes.Load("Stage")!.Get<Figure>()!;
        world.Play(6 * 3600, Clock.LongestFrame);
        var steps = new HashSet<float>();
        for (var frame = 0; frame < 5; frame++)
        {
            world.Step(0.0005f);
            steps.Add(figure.Pose.LeftArm);
        }
        Assert.Equal(5, steps.Count);
    }

    /// <summary>Things look along −z: an arm that is raised forward comes to where the figure looks.</summary>
    [Fact]
    public void Raised_arms_reach_forward()
    {
        var hand = new Vector3(0, -0.3f, 0);
        var arm = new BodyPart(Joint.RightArm, new Vector3(0.2f, 0.6f, 0),
            Sculptor.Make(s => s.Box(0, -0.3, 0, 0.1, 0.3, 0.1, Color.White)));
        using var world = new World();
        world.Scenes.Add("Stage", scene => scene.Add(new Figure(new Body([arm], default, 1, 1)) { Animation = "carry" }));
        var figure = world.Scenes.Load("Stage")!.Get<Figure>()!;
        figure.Object.Turn(90);
        world.Play(1);

        var places = new Matrix4x4[1];
        figure.Place(places);
        Assert.True(Vector3.Dot(Vector3.Transform(hand, places[0]), figure.Object.Forward) > 0.25f);
    }
}
