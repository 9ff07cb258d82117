namespace Pax.Engine;

/// <summary>The pose of a figure. Angles are in degrees.</summary>
/// <param name="LeftArm">How far the left arm is raised forward.</param>
/// <param name="LeftOut">How far the left arm is raised sideways.</param>
/// <param name="LeftLeg">How far the left leg is raised forward.</param>
/// <param name="Lean">How far the trunk bends forward.</param>
/// <param name="Nod">How far the head bends forward.</param>
/// <param name="Turn">How far the head turns to the left.</param>
/// <param name="Tail">How far the tail swings sideways.</param>
/// <param name="Lift">Height of the body above its usual place, in metres.</param>
/// <param name="Breath">How much taller the trunk is, as a share of its height.</param>
/// <param name="Load">Size of the thing in the person's hands: 0 hides it, 1 shows it.</param>
public readonly record struct Pose(
    float LeftArm = 0, float RightArm = 0, float LeftOut = 10, float RightOut = 10, float LeftLeg = 0, float RightLeg = 0,
    float Lean = 0, float Nod = 0, float Turn = 0, float Tail = 0, float Lift = 0, float Breath = 0, float Load = 0)
{
    public static Pose Mix(in Pose a, in Pose b, float t) => new(
        a.LeftArm + (b.LeftArm - a.LeftArm) * t, a.RightArm + (b.RightArm - a.RightArm) * t,
        a.LeftOut + (b.LeftOut - a.LeftOut) * t, a.RightOut + (b.RightOut - a.RightOut) * t,
        a.LeftLeg + (b.LeftLeg - a.LeftLeg) * t, a.RightLeg + (b.RightLeg - a.RightLeg) * t,
        a.Lean + (b.Lean - a.Lean) * t, a.Nod + (b.Nod - a.Nod) * t, a.Turn + (b.Turn - a.Turn) * t,
        a.Tail + (b.Tail - a.Tail) * t, a.Lift + (b.Lift - a.Lift) * t, a.Breath + (b.Breath - a.Breath) * t,
        a.Load + (b.Load - a.Load) * t);
}

/// <summary>All animations of people and pets, by name. Each is a function from the time in seconds to a pose.</summary>
public static class Poses
{
    /// <summary>Seconds after which every animation repeats exactly. So frequencies for <see cref="Wave"/> must have at most two decimals.</summary>
    internal const double Period = 100;

    private static readonly Dictionary<string, Func<float, Pose>> s_people = new()
    {
        ["idle"] = t => new Pose(Turn: 14 * Glance(t), Breath: 0.02f * Wave(t, 0.4f)),
        ["walk"] = t => new Pose(32 * Wave(t, 1), -32 * Wave(t, 1), LeftLeg: -28 * Wave(t, 1), RightLeg: 28 * Wave(t, 1), Lean: 5,
            Lift: 0.03f * MathF.Abs(Wave(t, 1))),
        ["sit"] = t => new Pose(38, 38, 0, 0, 86, 86, Turn: 16 * Glance(t), Lift: 0.12f, Breath: 0.015f * Wave(t, 0.35f)),
        ["talk"] = t => new Pose(12, 70 + 14 * Wave(t, 0.9f), 10, 22, Nod: 5 + 6 * Wave(t, 1.3f), Breath: 0.01f * Wave(t, 0.4f)),
        ["sit-happy"] = t => new Pose(165 + 10 * Wave(t, 2), 165 - 10 * Wave(t, 2), -45, -45, 86, 86, Nod: -8, Lift: 0.12f),
        ["work"] = t => new Pose(62 + 5 * Wave(t, 3), 62 - 5 * Wave(t, 3), -6, -6, 86, 86, Nod: 10 + 2 * Wave(t, 0.5f),
            Lift: 0.12f),
        ["stand-work"] = t => new Pose(62 + 9 * Wave(t, 2), 62 - 9 * Wave(t, 2), -4, -4, Nod: 12, Lean: 4),
        ["carry"] = t => new Pose(72, 72, -4, -4, Load: 1, Breath: 0.01f * Wave(t, 0.4f)),
        ["carry-walk"] = t => new Pose(72, 72, -4, -4, -28 * Wave(t, 1), 28 * Wave(t, 1), Lean: 3,
            Lift: 0.03f * MathF.Abs(Wave(t, 1)), Load: 1),
        ["run"] = t => new Pose(64 * Wave(t, 1), -64 * Wave(t, 1), 16, 16, -48 * Wave(t, 1), 48 * Wave(t, 1), Lean: 15, Nod: -8,
            Lift: 0.09f * MathF.Abs(Wave(t, 1))),
        ["carry-run"] = t => new Pose(84, 84, -4, -4, -48 * Wave(t, 1), 48 * Wave(t, 1), Lean: 10, Nod: -6,
            Lift: 0.09f * MathF.Abs(Wave(t, 1)), Load: 1),
        ["hold"] = t => new Pose(50, 50, -8, -8, Nod: 6, Breath: 0.01f * Wave(t, 0.4f)),
        ["hold-walk"] = t => new Pose(50, 50, -8, -8, -28 * Wave(t, 1), 28 * Wave(t, 1), Lean: 3,
            Lift: 0.03f * MathF.Abs(Wave(t, 1))),
        ["hold-greet"] = t => new Pose(50, 150, -8, -26 + 16 * Wave(t, 1.5f), Nod: -4, Breath: 0.01f * Wave(t, 0.4f)),
        ["greet"] = t => new Pose(14, 150, 8, -26 + 16 * Wave(t, 1.5f), Nod: -4, Breath: 0.01f * Wave(t, 0.4f)),
        ["sleep"] = t => new Pose(48, 48, -8, -8, Lean: 4, Nod: 9 + 4 * Wave(t, 0.25f), Turn: 12, Breath: 0.03f * Wave(t, 0.25f)),
        ["happy"] = t => new Pose(165 + 10 * Wave(t, 2), 165 - 10 * Wave(t, 2), -30, -30, Nod: -8,
            Lift: 0.1f * MathF.Abs(Wave(t, 1.2f))),
        ["angry"] = t => new Pose(25, 135 + 12 * Wave(t, 2.5f), 30, -24, LeftLeg: 12 * Math.Max(0, Wave(t, 2)), Lean: 6, Nod: 4),
        ["hammer"] = t => new Pose(40, 60 + 55 * Wave(t, 1.4f), 0, 0, Lean: 10 - 4 * Wave(t, 1.4f), Nod: 10),
    };

    private static readonly Dictionary<string, Func<float, Pose>> s_pets = new()
    {
        ["idle"] = t => new Pose(Turn: 22 * Glance(t), Tail: 14 * Wave(t, 0.7f), Breath: 0.02f * Wave(t, 0.5f)),
        ["walk"] = t => new Pose(LeftLeg: 26 * Wave(t, 1.6f), RightLeg: -26 * Wave(t, 1.6f), Tail: 10 * Wave(t, 1.6f),
            Lift: 0.015f * MathF.Abs(Wave(t, 1.6f))),
        ["sit"] = t => new Pose(Lean: -24, Nod: 20, Turn: 20 * Glance(t), Tail: 12 * Wave(t, 0.6f)),
        ["happy"] = t => new Pose(LeftLeg: 12 * Wave(t, 2), RightLeg: -12 * Wave(t, 2), Nod: -12, Tail: 34 * Wave(t, 3),
            Lift: 0.08f * MathF.Abs(Wave(t, 1.6f))),
        ["angry"] = t => new Pose(Nod: 18, Tail: -20 + 4 * Wave(t, 4)),
        ["sad"] = t => new Pose(Nod: 30, Tail: -26, Turn: 8 * Glance(t), Breath: 0.015f * Wave(t, 0.3f)),
        ["sad-walk"] = t => new Pose(LeftLeg: 20 * Wave(t, 1.3f), RightLeg: -20 * Wave(t, 1.3f), Nod: 28, Tail: -26,
            Lift: 0.01f * MathF.Abs(Wave(t, 1.3f))),
        ["held"] = t => new Pose(LeftLeg: 12, RightLeg: -12, Nod: 8, Turn: -30 + 20 * Glance(t), Tail: 10 * Wave(t, 0.5f),
            Breath: 0.015f * Wave(t, 0.3f)),
        ["swim"] = t => new Pose(LeftLeg: 40 * Wave(t, 1.8f), RightLeg: -40 * Wave(t, 1.8f), Nod: -16, Tail: 8 * Wave(t, 0.8f),
            Lift: -0.14f + 0.015f * Wave(t, 0.9f)),
        ["sleep"] = t => new Pose(Nod: 24, Turn: 30, Lift: -0.09f, Breath: 0.04f * Wave(t, 0.25f)),

        // A box with an animal in it.
        ["rustle"] = t => new Pose(LeftOut: 10 - 14 * MathF.Abs(Wave(t, 3)), RightOut: 10 - 14 * MathF.Abs(Wave(t, 2.5f)),
            Lean: 4 * Wave(t, 4), Lift: 0.03f * MathF.Abs(Wave(t, 3))),
        ["open"] = _ => new Pose(LeftOut: -130, RightOut: -130),
    };

    public static IReadOnlyCollection<string> OfPeople => s_people.Keys;
    public static IReadOnlyCollection<string> OfPets => s_pets.Keys;

    /// <summary>Returns the animation of this name, or "idle" if there is none, as a function from the time in seconds to a pose.</summary>
    internal static Func<float, Pose> Find(string animation, bool isPet)
    {
        var known = isPet ? s_pets : s_people;
        return known.GetValueOrDefault(animation) ?? known["idle"];
    }

    /// <summary>A sine wave between −1 and 1 with this many periods a second.</summary>
    private static float Wave(float seconds, float perSecond) => MathF.Sin(seconds * perSecond * MathF.Tau);

    /// <summary>Movement of a head that looks ahead most of the time (about 0), and to each side now and then (−1 and 1).</summary>
    private static float Glance(float seconds)
    {
        var wave = Wave(seconds, 0.11f);
        return wave * wave * wave;
    }
}
