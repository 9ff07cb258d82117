using Pax.Engine;

namespace Torvane.Pax.GameUi;

/// <summary>Beside a menu or one of its pages: how it comes and goes, in place of the usual way.</summary>
public abstract class MenuAnimation : Component
{
    public virtual float ShowAnimationLength => 0;
    public abstract Sequence Show();
    public abstract Sequence Hide();
}
