namespace Torvane.Core;

/// <summary>A task that does all its work in one method call, and is complete when <see cref="Do"/> returns.</summary>
public abstract class InstantTask : Task
{
    protected sealed override void DoStart()
    {
        Do();
        Complete();
    }

    protected abstract void Do();
}
