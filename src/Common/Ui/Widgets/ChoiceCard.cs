using Pax.Engine;

namespace Torvane.UI;

/// <summary>One of several cards among which the player chooses.</summary>
public class ChoiceCard : ButtonBase
{
    private double _chosenAt = double.NegativeInfinity;

    /// <summary>Whether the card is chosen, which a coloured frame shows.</summary>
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

    /// <summary>
    /// Whether the card is chosen and another press may undo that. False for a moment after the choice, since a press may then be the second one
    /// of a double click.
    /// </summary>
    public bool MayBePutBack => IsChosen && World.Clock.Time - _chosenAt >= Pointer.LongCalmSeconds;
}
