using Pax.Engine;

namespace Torvane.UI;

internal static class Transitions
{
    /// <summary>
    /// Does things in order around a motion. Each is done once and by itself: also when another one fails, or when the motion is
    /// killed. Only the end of its owner stops them.
    /// </summary>
    public static Sequence Around(this Sequence sequence, Component owner, Motion? motion, Action[] before, Action[] after)
    {
        var steps = new Queue<Action>([.. before, .. after]);
        sequence.Append(() => Do(after.Length));
        if (motion is not null) sequence.Append(motion);
        sequence.Append(() => Do(0)).OnEnd(_ => Do(0));
        return sequence;

        void Do(int left)
        {
            while (owner.Exists() && steps.Count > left)
            {
                try { steps.Dequeue()(); }
                catch (Exception exception) { owner.World.Log.Error(exception, owner.Name); }
            }
        }
    }
}
