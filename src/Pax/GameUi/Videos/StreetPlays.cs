using System.Numerics;
using Pax.Engine;
using Torvane.Pax.Game.City;

namespace Torvane.Pax.GameUi;

/// <summary>The scenes that <see cref="StreetFilm"/> shows. Animal, place and plot change from one video to the next.</summary>
internal static class StreetPlays
{
    /// <summary>Rotation in degrees at which an animal looks at the camera.</summary>
    private const float FacesCamera = 222;

    /// <summary>
    /// Places in the garden where nothing stands between the animal and the camera. The direction is the one in which there is room to walk.
    /// </summary>
    private static readonly (Vector3 Place, Vector3 Direction)[] s_stages =
        [(new(34.8f, 0.02f, 22.95f), Vector3.UnitX), (new(37.5f, 0.02f, 22.2f), Vector3.UnitZ)];
    private static readonly string[] s_stars = ["SIAMESE_02", "BEAGLE_01", "PUG_01", "PERSIAN_01", "DALMATIAN_01"];

    /// <summary>Direction on the ground that points to the right in the camera's picture.</summary>
    private static readonly Vector3 s_right = new(0.743f, 0, -0.669f);

    /// <summary>Direction on the ground that points towards the camera.</summary>
    private static readonly Vector3 s_near = new(0.669f, 0, 0.743f);

    /// <param name="number">Chooses the place, the animal and the plot.</param>
    /// <returns>The parent of all animals in the scene. Destroy it to end the scene.</returns>
    public static SceneObject Begin(SceneObject street, int number)
    {
        var (place, direction) = s_stages[number % s_stages.Length];
        var star = s_stars[number % s_stars.Length];
        var stage = street.AddChild("FilmStage", place);
        switch (number % 3)
        {
            case 0: ChaseTail(stage, star); break;
            case 1: RunInCircles(stage, star); break;
            default: JoinSleeper(stage, star, direction); break;
        }
        return stage;
    }

    /// <summary>The animal chases its tail, rests, and chases it in the other direction.</summary>
    private static void ChaseTail(SceneObject stage, string star)
    {
        var (animal, habit) = AddAnimal(stage, star, default);
        stage.World.Tweens.Sequence(stage).Interval(1.5f)
            .Append(() => habit.PlayFor("walk", 4)).Append(Spin(animal, rounds: 3, seconds: 4))
            .Append(() => habit.PlayFor("sit", 2.5f)).Interval(2.5f)
            .Append(() => habit.PlayFor("walk", 4)).Append(Spin(animal, rounds: -4, seconds: 4))
            .Append(() => habit.PlayFor("happy", FilmScreen.Seconds));
    }

    /// <summary>The animal runs in circles, rests, and runs in the other direction.</summary>
    private static void RunInCircles(SceneObject stage, string star)
    {
        var (animal, habit) = AddAnimal(stage, star, default);
        stage.World.Tweens.Sequence(stage).Interval(1.5f)
            .Append(() => habit.PlayFor("walk", 4.5f)).Append(Run(side: 1))
            .Append(() => habit.PlayFor("happy", 2)).Interval(2)
            .Append(() => habit.PlayFor("walk", 4.5f)).Append(Run(side: -1))
            .Append(() => habit.PlayFor("sit", FilmScreen.Seconds));

        Tween Run(int side) =>
            stage.World.Tweens.FromTo(animal, 0, share => MoveAndTurn(animal, PointOnPath(share, side)), 1, 4.5f).Ease(Ease.Linear);

        // The path: out from the middle, three times round an ellipse, and back to the middle. The first and last sixth lead out and back.
        static Vector3 PointOnPath(float share, int side)
        {
            const float width = 0.36f, depth = 0.6f, rounds = 3, outward = 6;
            var (sin, cos) = MathF.SinCos(MathF.Tau * rounds * share);
            return Math.Min(1, Math.Min(share, 1 - share) * outward) * (s_right * side * sin * width + s_near * cos * depth);
        }
    }

    /// <summary>The animal comes to a sleeping cat, turns round once, and falls asleep, too.</summary>
    private static void JoinSleeper(SceneObject stage, string star, Vector3 direction)
    {
        AddAnimal(stage, "PERSIAN_02", direction * -0.35f).Habit.PlayFor("sleep", 2 * FilmScreen.Seconds);
        var from = direction * 0.9f;
        var to = direction * 0.35f;
        var (animal, habit) = AddAnimal(stage, star, from);
        stage.World.Tweens.Sequence(stage).Interval(1.5f)
            .Append(() => habit.PlayFor("walk", 3))
            .Append(stage.World.Tweens.FromTo(animal, 0, share => MoveAndTurn(animal, Vector3.Lerp(from, to, share)), 1, 3).Ease(Ease.Linear))
            .Append(() => habit.PlayFor("idle", 2)).Interval(2)
            .Append(() => habit.PlayFor("walk", 2)).Append(Spin(animal, rounds: 1, seconds: 2))
            .Append(() => habit.PlayFor("sleep", FilmScreen.Seconds));
    }

    private static (SceneObject Animal, Habit Habit) AddAnimal(SceneObject stage, string star, Vector3 place)
    {
        var animal = stage.AddChild("FilmStar", place, FacesCamera);
        animal.Add(new Figure(Game.City.Pets.Of(star)));
        return (animal, animal.Add(new Habit("sit", "idle")));
    }

    private static Tween Spin(SceneObject animal, int rounds, float seconds)
    {
        var start = Quaternion.CreateFromAxisAngle(Vector3.UnitY, float.DegreesToRadians(FacesCamera));
        return animal.World.Tweens.FromTo(animal, 0, share => animal.LocalRotation =
            start * Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.Tau * rounds * share), 1, seconds);
    }

    private static void MoveAndTurn(SceneObject animal, Vector3 place)
    {
        var step = place - animal.LocalPosition;
        animal.LocalPosition = place;
        if (step.LengthSquared() > 1e-6f)
            animal.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.Atan2(-step.X, -step.Z));
    }
}
