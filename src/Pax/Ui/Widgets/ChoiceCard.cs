namespace Torvane.UI;

/// <summary>A card that can be picked among others.</summary>
public class ChoiceCard : ButtonBase
{
    /// <summary>It has a frame then. A tick would say that something is done.</summary>
    public bool IsChosen
    {
        get;
        set
        {
            field = value;
            Background?.Image = value ? "card-chosen" : "card";
        }
    }
}
