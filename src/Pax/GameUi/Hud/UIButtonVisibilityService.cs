using Torvane.UI;

namespace Torvane.Pax.GameUi;

/// <summary>Decides which buttons over the city a new player sees. Most of them appear with or after a certain guide.</summary>
public sealed class UIButtonVisibilityService(ITutorialProgressService tutorialProgressService, ITutorialsSystem tutorialsSystem)
{
    /// <summary>Whether the player's progress in the guides allows the counters at the top of the screen.</summary>
    public bool IsHeaderEnabled => IsPast(eTutorial.ASSIGN_VETERINARY);

    /// <summary>Whether the player's progress in the guides allows a button. Names that aren't listed here are always allowed.</summary>
    public bool IsEnabled(string button) => button switch
    {
        "SettingsButton" or "SignInButton" or "DeskButton" => IsPast(eTutorial.ASSIGN_VETERINARY), // "DeskButton" is in the hiring menu.
        "PetsButton" or "ActiveRescueButton" or "MoreButton" => IsPast(eTutorial.RESCUE) || IsRunning(eTutorial.RESCUE),
        "VipButton" => IsPast(eTutorial.RESCUE),
        "ShopButton" or "QuestsButton" or "SalesButton" or "MultiplierButton" or "NoAdsButton" => IsPast(eTutorial.ADOPTION),
        _ => true,
    };

    private bool IsPast(eTutorial guide) => tutorialProgressService.IsCompleted(guide.ToString());
    private bool IsRunning(eTutorial guide) => tutorialsSystem.ActiveTutorial?.Id == guide.ToString();
}
