using Pax.Engine;

namespace Torvane.UI;

/// <summary>A card that can be picked among others.</summary>
public class ChoiceCard : ButtonBase
{
    private bool _isChosen;

    public SceneObject Check { get; set; } = null!;

    public bool IsChosen
    {
        get => _isChosen;
        set
        {
            _isChosen = Check.ActiveSelf = value;
            Background?.Image = value ? "card-chosen" : "card";
        }
    }
}
