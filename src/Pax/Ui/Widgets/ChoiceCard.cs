using Pax.Engine;

namespace Torvane.UI;

/// <summary>A card that can be picked among others.</summary>
public class ChoiceCard : ButtonBase
{
    private double _chosenAt = double.NegativeInfinity;

    /// <summary>It has a frame then. A tick would say that something is done.</summary>
    public bool IsChosen
    {
        get;
        set
        {
            if (value && !field) _chosenAt = World.Clock.Time;
            field = value;
            Background?.Image = value ? "card-chosen" : "card";
        }
    }

    /// <summary>Where another press puts it back, that isn't the second one of a double click, which chose it.</summary>
    public bool MayBePutBack => IsChosen && World.Clock.Time - _chosenAt >= Pointer.LongCalmSeconds;
}
