using System.Numerics;
using Pax.Engine;
using Torvane.Pax.Game.City;

namespace Torvane.Pax.GameUi;

/// <summary>What films show: each time another animal, at another place, with other ideas.</summary>
internal static class StreetPlays
{
    private const float FacesCamera = 222;

    /// <summary>
    /// In the garden, where nobody stands before the camera: between the baskets, and on the grass beside them. Each is free
    /// along one way only.
    /// </summary>
    private static readonly (Vector3 Place, Vector3 Way)[] s_stages =
        [(new(34.8f, 0.02f, 22.95f), Vector3.UnitX), (new(37.5f, 0.02f, 22.2f), Vector3.UnitZ)];
    private static readonly string[] s_stars = ["SIAMESE_02", "BEAGLE_01", "PUG_01", "PERSIAN_01", "DALMATIAN_01"];

    /// <summary>Along the picture's foot, and towards whoever looks at it.</summary>
    private static readonly Vector3 s_right = new(0.743f, 0, -0.669f), s_near = new(0.669f, 0, 0.743f);

    /// <summary>Destroyed, the stage takes everybody on it along.</summary>
    public static SceneObject Begin(SceneObject street, int number)
    {
        var ((place, way), star) = (s_stages[number % s_stages.Length], s_stars[number % s_stars.Length]);
        var stage = street.AddChild("FilmStage", place);
        switch (number % 3)
        {
            case 0: HuntTail(stage, star); break;
            case 1: RunRounds(stage, star); break;
            default: FindFriend(stage, star, way); break;
        }
        return stage;
    }

    /// <summary>Round and round, a rest to think, and round the other way. It is never caught.</summary>
    private static void HuntTail(SceneObject stage, string star)
    {
        var (animal, habit) = Enter(stage, star, default);
        stage.World.Tweens.Sequence(stage).Interval(1.5f)
            .Append(() => habit.Do("walk", 4)).Append(Spin(animal, 3, 4))
            .Append(() => habit.Do("sit", 2.5f)).Interval(2.5f)
            .Append(() => habit.Do("walk", 4)).Append(Spin(animal, -4, 4))
            .Append(() => habit.Do("happy", FilmScreen.Seconds));
    }

    /// <summary>As fast as the legs go, for no reason at all.</summary>
    private static void RunRounds(SceneObject stage, string star)
    {
        var (animal, habit) = Enter(stage, star, default);
        stage.World.Tweens.Sequence(stage).Interval(1.5f)
            .Append(() => habit.Do("walk", 4.5f)).Append(Run(1))
            .Append(() => habit.Do("happy", 2)).Interval(2)
            .Append(() => habit.Do("walk", 4.5f)).Append(Run(-1))
            .Append(() => habit.Do("sit", FilmScreen.Seconds));

        Tween Run(int side) => stage.World.Tweens.FromTo(animal, 0, share => Walk(animal, At(share, side)), 1, 4.5f).Ease(Ease.Linear);

        // Out from the middle, three times round, and back to it.
        static Vector3 At(float share, int side)
        {
            const float wide = 0.36f, deep = 0.6f, rounds = 3, turn = 6;
            var (sin, cos) = MathF.SinCos(MathF.Tau * rounds * share);
            return Math.Min(1, Math.Min(share, 1 - share) * turn) * (s_right * side * sin * wide + s_near * cos * deep);
        }
    }

    /// <summary>Someone sleeps in the sun. Someone else comes by, turns round once, as one does, and sleeps too.</summary>
    private static void FindFriend(SceneObject stage, string star, Vector3 way)
    {
        Enter(stage, "PERSIAN_02", way * -0.35f).Habit.Do("sleep", 2 * FilmScreen.Seconds);
        var from = way * 0.9f;
        var to = way * 0.35f;
        var (animal, habit) = Enter(stage, star, from);
        stage.World.Tweens.Sequence(stage).Interval(1.5f)
            .Append(() => habit.Do("walk", 3))
            .Append(stage.World.Tweens.FromTo(animal, 0, share => Walk(animal, Vector3.Lerp(from, to, share)), 1, 3).Ease(Ease.Linear))
            .Append(() => habit.Do("idle", 2)).Interval(2)
            .Append(() => habit.Do("walk", 2)).Append(Spin(animal, 1, 2))
            .Append(() => habit.Do("sleep", FilmScreen.Seconds));
    }

    private static (SceneObject Animal, Habit Habit) Enter(SceneObject stage, string star, Vector3 place)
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

    /// <summary>Nose first.</summary>
    private static void Walk(SceneObject animal, Vector3 place)
    {
        var step = place - animal.LocalPosition;
        animal.LocalPosition = place;
        if (step.LengthSquared() > 1e-6f)
            animal.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.Atan2(-step.X, -step.Z));
    }
}
