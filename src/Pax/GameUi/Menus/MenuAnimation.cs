using Pax.Engine;

namespace Torvane.Pax.GameUi;

/// <summary>Replaces the usual animation by which a menu or one of its pages opens and closes. Add it to the same scene object.</summary>
public abstract class MenuAnimation : Component
{
    /// <summary>Seconds that <see cref="Show"/> takes.</summary>
    public virtual float ShowAnimationLength => 0;
    public abstract Sequence Show();
    public abstract Sequence Hide();
}
