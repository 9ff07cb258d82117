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
        sequence.Append(() => CallAllButLast(after.Length));
        if (motion is not null) sequence.Append(motion);
        sequence.Append(() => CallAllButLast(0)).OnEnd(_ => CallAllButLast(0));
        return sequence;

        void CallAllButLast(int count)
        {
            while (owner.Exists() && actions.Count > count)
            {
                var action = actions.Dequeue();
                try { action(); }
                catch (Exception exception) { owner.World.Log.Error(exception, owner.Name); }
            }
        }
    }
}
