using Torvane.Pax.GameUi;
using Torvane.UI;

namespace Pax.Tests.GameUi;

public sealed class HudTests
{
    [Theory]
    [InlineData("", "", "")]
    [InlineData("ASSIGN_VETERINARY", "", "SettingsButton SignInButton")]
    [InlineData("ASSIGN_VETERINARY", "RESCUE", "SettingsButton SignInButton PetsButton ActiveRescueButton MoreButton")]
    [InlineData("ASSIGN_VETERINARY RESCUE", "", "SettingsButton SignInButton PetsButton ActiveRescueButton MoreButton VipButton")]
    public void A_button_comes_with_the_guide_that_explains_it(string done, string running, string expected)
    {
        var progress = new TutorialProgressService(new DoneGuides(done.Split(' ')));
        var rules = new UIButtonVisibilityService(progress, new RunningGuide(running));
        string[] all =
        [
            "SettingsButton", "SignInButton", "PetsButton", "ActiveRescueButton", "MoreButton", "VipButton", "ShopButton",
            "QuestsButton", "SalesButton", "MultiplierButton", "NoAdsButton",
        ];

        Assert.Equal(expected, string.Join(' ', all.Where(rules.IsEnabled)));
        Assert.Equal(done != "", rules.IsHeaderEnabled);
        Assert.True(rules.IsEnabled("LawyersButton"));

        progress.Complete("ADOPTION");
        Assert.All(all[6..], button => Assert.True(rules.IsEnabled(button)));
    }

    private sealed class RunningGuide(string id) : ITutorialsSystem
    {
        public TutorialController? ActiveTutorial { get; } = id == "" ? null : new TutorialController(id, "", null);
        public bool IsAnyTutorialRunning => ActiveTutorial is not null;
        public void Initialize() { }
        public void Dispose() { }
        public void Enable() { }
        public bool TryStartTutorial(IEnumerable<string> ids) => false;
        public bool TryStartTutorial(string id) => false;
        public bool TryStartAnyTutorial() => false;
        public void CompleteActiveTutorial() { }
        public void SendEvent(string eventName) { }
    }
}
