using System.Numerics;
using Pax.Engine;
using Torvane.UI;

namespace Torvane.Pax.GameUi;

/// <summary>
/// Lets an object appear when <see cref="AnimateInternal"/> is called: it fades in while its scale changes from <see cref="InitScale"/> to
/// <see cref="FinalScale"/>.
/// </summary>
public sealed class ScaleFadeAnim : Component
{
    public float StartDelay { get; set; }
    public float InitScale { get; set; } = 10;
    public float FinalScale { get; set; } = 1;
    public float AnimStepDuration { get; set; } = 2.5f;

    public Sequence AnimateInternal()
    {
        var group = Object.Need<Group>();
        group.Alpha = 0;
        Object.LocalScale = new Vector3(InitScale);
        return World.Tweens.Sequence(this).Interval(StartDelay)
            .Append(group.FadeTo(1, AnimStepDuration)).Join(Object.ScaleTo(FinalScale, AnimStepDuration).Ease(Ease.QuartInOut));
    }

    public void NoAnimationInternal()
    {
        Object.Need<Group>().Alpha = 1;
        Object.LocalScale = Vector3.One;
    }
}
