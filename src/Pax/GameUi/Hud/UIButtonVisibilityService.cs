using Torvane.UI;

namespace Torvane.Pax.GameUi;

/// <summary>A new player sees little. Each button comes with the guide that explains it.</summary>
public sealed class UIButtonVisibilityService(ITutorialProgressService tutorialProgressService, ITutorialsSystem tutorialsSystem)
{
    public bool IsHeaderEnabled => IsPast(eTutorial.ASSIGN_VETERINARY);

    public bool IsEnabled(string button) => button switch
    {
        "SettingsButton" or "SignInButton" or "DeskButton" => IsPast(eTutorial.ASSIGN_VETERINARY),
        "PetsButton" or "ActiveRescueButton" or "MoreButton" => IsPast(eTutorial.RESCUE) || IsRunning(eTutorial.RESCUE),
        "VipButton" => IsPast(eTutorial.RESCUE),
        "ShopButton" or "QuestsButton" or "SalesButton" or "MultiplierButton" or "NoAdsButton" => IsPast(eTutorial.ADOPTION),
        _ => true,
    };

    private bool IsPast(eTutorial guide) => tutorialProgressService.IsCompleted(guide.ToString());
    private bool IsRunning(eTutorial guide) => tutorialsSystem.ActiveTutorial?.Id == guide.ToString();
}
