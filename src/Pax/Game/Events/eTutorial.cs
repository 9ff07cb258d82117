namespace Torvane.Pax.Game;

/// <summary>The guides, in the order in which the game tries to start them. Their names are saved.</summary>
public enum eTutorial
{
    INTRO, ASSIGN_VETERINARY, UPGRADE_OFFICE, RESCUE, NEEDS, NEEDS_DELIVERY, NEEDS_GIVE, ADOPTION, CONSUMABLES, RESOURCES,
    TOKENS, TRAINING,
}
