namespace Torvane.Pax.Game;

/// <summary>In the order in which they are tried. Their names are saved.</summary>
public enum eTutorial
{
    INTRO, ASSIGN_VETERINARY, UPGRADE_OFFICE, RESCUE, NEEDS, NEEDS_DELIVERY, NEEDS_GIVE, ADOPTION, CONSUMABLES, RESOURCES,
    TOKENS, TRAINING,
}
