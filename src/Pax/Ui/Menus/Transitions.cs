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
        var waiting = new Queue<Action>([.. before, .. after]);
        sequence.Append(() => CallUntilLeft(after.Length));
        if (motion is not null) sequence.Append(motion);
        sequence.Append(() => CallUntilLeft(0)).OnEnd(_ => CallUntilLeft(0));
        return sequence;

        void CallUntilLeft(int count)
        {
            while (owner.Exists() && waiting.Count > count)
            {
                var action = waiting.Dequeue();
                try { action(); }
                catch (Exception exception) { owner.World.Log.Error(exception, owner.Name); }
            }
        }
    }
}
