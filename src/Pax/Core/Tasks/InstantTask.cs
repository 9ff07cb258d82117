namespace Torvane.Core;

/// <summary>A task whose work is done as soon as it has started.</summary>
public abstract class InstantTask : Task
{
    protected sealed override void DoStart()
    {
        Do();
        Complete();
    }

    protected abstract void Do();
}
