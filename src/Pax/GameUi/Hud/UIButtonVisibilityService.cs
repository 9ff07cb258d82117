using Torvane.UI;

namespace Torvane.Pax.GameUi;

/// <summary>A new player sees little. Each button comes with the guide that explains it.</summary>
public sealed class UIButtonVisibilityService(
    ITutorialProgressService tutorialProgressService, ITutorialsSystem tutorialsSystem, IEnumerable<Guide> guides)
{
    private readonly HashSet<eTutorial> _guides = [.. guides.Select(guide => guide.Id)];

    public bool IsHeaderEnabled => IsPast(eTutorial.ASSIGN_VETERINARY);

    public bool IsEnabled(string button) => button switch
    {
        "SettingsButton" or "SignInButton" => IsPast(eTutorial.ASSIGN_VETERINARY),
        "PetsButton" or "ActiveRescueButton" or "MoreButton" => IsPast(eTutorial.RESCUE) || IsRunning(eTutorial.RESCUE),
        "VipButton" => IsPast(eTutorial.RESCUE),
        "ShopButton" or "QuestsButton" or "SalesButton" or "MultiplierButton" or "NoAdsButton" => IsPast(eTutorial.ADOPTION),
        _ => true,
    };

    /// <summary>Nothing waits for a guide that the game doesn't have.</summary>
    private bool IsPast(eTutorial guide) => !_guides.Contains(guide) || tutorialProgressService.IsCompleted(guide.ToString());

    private bool IsRunning(eTutorial guide) => tutorialsSystem.ActiveTutorial?.Id == guide.ToString();
}
