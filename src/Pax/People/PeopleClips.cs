using Pax.Engine;
using Torvane.Pax.Game.Utils.Animations;

namespace Torvane.People;

/// <summary>What people can play. Places in rooms ask for these names too.</summary>
public static class PeopleClips
{
    public const string IsMoving = "isMoving";
    public const string WalkSpeed = "walk_speed";

    /// <summary>1 for whoever carries something.</summary>
    public const string WalkType = "walkType";

    private static readonly (string, float) s_moves = (IsMoving, 1), s_carries = (WalkType, 1);
    private static readonly (string, float) s_pace = (WalkSpeed, 2);
    private static readonly ClipBehaviour[] s_told = [new PeopleAnimationFinishedInformer()];

    public static readonly ClipSet All = new ClipSet(
            new Clip("idle") { Loops = true },
            new Clip("walk") { Loops = true, Pace = s_pace },
            new Clip("carry") { Loops = true },
            new Clip("carry-walk") { Loops = true, Pace = s_pace },
            Lasting("sit"), Lasting("talk"), Lasting("work"), Lasting("stand-work"), Lasting("happy"), Lasting("angry"),
            Lasting("hammer"),
            Once("greet", 1.6f, "talk"), Once("cheer", 1.7f, "happy"), Once("grumble", 2, "angry"))
        .While("carry-walk", s_moves, s_carries).While("walk", s_moves).While("carry", s_carries)
        .On("Greet", "greet").On("Talk", "greet").On("Cheer", "cheer").On("Grumble", "grumble");

    private static Clip Lasting(string name) => new(name) { Loops = true, Behaviours = s_told };

    private static Clip Once(string name, float seconds, string pose) =>
        new(name, seconds) { Pose = pose, Next = Clip.Usual, Behaviours = s_told };
}
