using Pax.Engine;

namespace Torvane.UI;

internal static class Transitions
{
    /// <summary>
    /// Appends to a sequence: the actions of <paramref name="before"/>, then the motion, then the actions of <paramref name="after"/>. Each action
    /// is called exactly once, also if another one throws or the sequence is killed. They are skipped only if the owner has been destroyed.
    /// </summary>
    public static Sequence Around(this Sequence sequence, Component owner, Motion? motion, Action[] before, Action[] after)
    {
        var actions = new Queue<Action>([.. before, .. after]);
        sequence.Append(CallBefore);
        if (motion is not null) sequence.Append(motion);
        sequence.Append(CallRemaining).OnEnd(_ => CallRemaining());
        return sequence;

        void CallBefore() => CallUntilLeft(after.Length);
        void CallRemaining() => CallUntilLeft(0);

        void CallUntilLeft(int actionsLeft)
        {
            while (owner.Exists() && actions.Count > actionsLeft)
            {
                var action = actions.Dequeue();
                try { action(); }
                catch (Exception exception) { owner.World.Log.Error(exception, owner.Name); }
            }
        }
    }
}
