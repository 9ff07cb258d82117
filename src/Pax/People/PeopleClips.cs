using Pax.Engine;
using Torvane.Pax.Game.Utils.Animations;

namespace Torvane.People;

/// <summary>The animations of people, and the names of their animator's parameters. Slots in rooms refer to animations by name.</summary>
public static class PeopleClips
{
    public const string IsMoving = "isMoving";
    public const string WalkSpeed = "walk_speed";

    /// <summary>Name of the animator's parameter that is 1 while the person carries an animal, and 0 otherwise.</summary>
    public const string WalkType = "walkType";

    /// <summary>Name of the animation in which the person waves with empty hands.</summary>
    public const string Wave = "wave";

    /// <summary>Name of the animation in which the person waves with an animal in the other arm.</summary>
    public const string WaveHolding = "hold-wave";

    /// <summary>Name of the animator's parameter that is 1 while the person carries a box of documents, and 0 otherwise.</summary>
    public const string HasLoad = "hasLoad";

    private static readonly (string, float) s_moves = (IsMoving, 1), s_holds = (WalkType, 1), s_carries = (HasLoad, 1);
    private static readonly (string, float) s_pace = (WalkSpeed, 2);
    private static readonly ClipBehaviour[] s_reportsEnd = [new PeopleAnimationFinishedInformer()];

    public static readonly ClipSet All = new ClipSet(
            new Clip("idle") { Loops = true, Behaviours = s_reportsEnd },
            new Clip("walk") { Loops = true, Pace = s_pace },
            new Clip("carry") { Loops = true, Behaviours = s_reportsEnd },
            new Clip("carry-walk") { Loops = true, Pace = s_pace },
            new Clip("hold") { Loops = true, Behaviours = s_reportsEnd },
            new Clip("hold-walk") { Loops = true, Pace = s_pace },
            Lasting("sit", 3), Lasting("talk", 3), Lasting("work", 5), Lasting("stand-work", 4), Lasting("happy", 2),
            Lasting("angry", 2), Lasting("hammer", 3),
            Once("greet", 1.6f, "talk"), Once(Wave, 1.6f, "greet"), Once(WaveHolding, 1.6f, "hold-greet"),
            Once("cheer", 1.7f, "happy"), Once("sit-cheer", 1.7f, "sit-happy"), Once("grumble", 2, "angry"))
        .While("hold-walk", s_moves, s_holds).While("hold", s_holds)
        .While("carry-walk", s_moves, s_carries).While("walk", s_moves).While("carry", s_carries)
        .On("Greet", "greet").On("Talk", "greet").On("Cheer", "cheer").On("Grumble", "grumble");

    /// <summary>Animations of Bea's cousins, the temporary couriers: the same as <see cref="All"/>, but they run instead of walking.</summary>
    public static readonly ClipSet OfCousins = All.With(new Dictionary<string, Clip>
    {
        ["walk"] = new Clip("run") { Loops = true, Pace = s_pace },
        ["carry-walk"] = new Clip("carry-run") { Loops = true, Pace = s_pace },
    });

    /// <summary>
    /// A clip that repeats until another one is played. <see cref="Pax.People.PersonRoutines.PlayToEnd"/> waits only for the first round,
    /// which takes this many seconds.
    /// </summary>
    private static Clip Lasting(string name, float seconds) => new(name, seconds) { Loops = true, Behaviours = s_reportsEnd };

    private static Clip Once(string name, float seconds, string pose) =>
        new(name, seconds) { Pose = pose, Next = Clip.Usual, Behaviours = s_reportsEnd };
}
