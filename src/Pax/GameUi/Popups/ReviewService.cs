using Pax.Engine;
using Torvane.Core;

namespace Torvane.Pax.GameUi;

/// <summary>Asks the player once whether he would rate the game. Where there is no page for that, nobody is asked.</summary>
public interface IReviewService
{
    bool ShouldShowReview { get; }
    void RequestReview();
}

public sealed class ReviewService(World world, GameSettings settings, BinaryChoicePopupController popup) : IReviewService
{
    private const string REVIEW_PLAYER_PREF = "HasReviewedTheGame";

    public bool ShouldShowReview => settings.URL_GOOGLE_PLAY != "" && world.Preferences.GetInt(REVIEW_PLAYER_PREF) == 0;

    public void RequestReview()
    {
        world.Preferences.Set(REVIEW_PLAYER_PREF, 1);
        string Text(string key) => world.Texts.Get(key);
        popup.ShowMenu(Text("UI_REVIEW_TITLE"), Text("UI_REVIEW_MESSAGE"), Text("UI_REVIEW_REJECT"), Text("UI_REVIEW_RATE"),
            onRejectCallback: null, () => world.App.OpenAddress(settings.URL_GOOGLE_PLAY), showIcon: true);
    }
}
