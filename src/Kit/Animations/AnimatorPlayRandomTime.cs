using Pax.Engine;

namespace Torvane.Pax.Game.UI.Utils;

/// <summary>Begins the clip a little later, so that copies of one object do not move in step.</summary>
public sealed class AnimatorPlayRandomTime(float minTimeWait = 0, float maxTimeWait = 1) : ClipBehaviour
{
    protected override void OnEnter(Animator animator)
    {
        var wait = animator.World.Random.Float(minTimeWait, maxTimeWait);
        animator.Speed = 0;
        animator.World.Tweens.Sequence(animator).Interval(wait).Append(() => animator.Speed = 1);
    }
}
