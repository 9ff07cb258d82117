using Pax.Engine;
using Torvane.People.Secondary;

namespace Torvane.Pax.Game.Utils.Animations;

public interface IAnimationFinishedListener { void OnAnimationFinished(); }

/// <summary>Tells those who wait on the object that the clip has ended; if nobody does there, all on the objects above.</summary>
public abstract class FinishedInformer<T> : ClipBehaviour where T : class
{
    protected abstract void Tell(T listener);

    protected sealed override void OnEnd(Animator animator)
    {
        var hasTold = TellThoseOn(animator.Object);
        if (hasTold) return;
        for (var above = animator.Object.Parent; above is not null; above = above.Parent) hasTold |= TellThoseOn(above);
        if (!hasTold)
            Debug.LogWarning("No listeners attached. Attach a listener or remove this StateMachineBehaviour.", animator);
    }

    private bool TellThoseOn(SceneObject thing)
    {
        var hasTold = false;
        for (var i = 0; i < thing.Components.Count; i++)
        {
            if (thing.Components[i] is not T listener) continue;
            hasTold = true;
            try { Tell(listener); }
            catch (Exception exception) { thing.World.Log.Error(exception, $"The end of an animation on {thing.Path}"); }
        }
        return hasTold;
    }
}

public sealed class AnimationFinishedInformer : FinishedInformer<IAnimationFinishedListener>
{
    protected override void Tell(IAnimationFinishedListener listener) => listener.OnAnimationFinished();
}

public sealed class PeopleAnimationFinishedInformer : FinishedInformer<IPeopleAnimationEventsListener>
{
    protected override void Tell(IPeopleAnimationEventsListener listener) => listener.OnAnimationFinished();
}
