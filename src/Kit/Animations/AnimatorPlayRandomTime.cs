using Pax.Engine;

namespace Torvane.Pax.Game.UI.Utils;

/// <summary>
/// Pauses a clip when it begins, so that copies of an object don't move in step. The pause is random between the two limits, in seconds.
/// </summary>
public sealed class AnimatorPlayRandomTime(float minTimeWait = 0, float maxTimeWait = 1) : ClipBehaviour
{
    protected override void OnEnter(Animator animator)
    {
        var secondsUntilStart = animator.World.Random.Float(minTimeWait, maxTimeWait);
        animator.Speed = 0;
        animator.World.Tweens.Sequence(animator).Interval(secondsUntilStart).Append(() => animator.Speed = 1);
    }
}
