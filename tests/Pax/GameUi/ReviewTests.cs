using Pax.Tests.Game.Start;
using Torvane.Core;
using Torvane.Online;

namespace Pax.Tests.GameUi;

public sealed class ReviewTests
{
    [Fact]
    public void A_player_who_agrees_to_rate_the_game_sees_the_page_for_reviews_and_is_not_asked_again()
    {
        using var game = new PlayedGame().UntilPlaying();
        game.World.Play(3);
        var services = game.World.Scenes.Find("Game")!.Services!;
        var review = new ReviewService(game.World, new GameSettings { URL_GOOGLE_PLAY = "https://example.org/pax" },
            services.Resolve<BinaryChoicePopupController>(), services.Resolve<StarsPopupController>());
        Assert.True(review.ShouldShowReview);

        Uri? opened = null;
        game.World.App.AddressOpened += address => opened = address;
        review.RequestReview();
        game.World.Play(1);
        game.Press("BinaryChoiceConfirm");
        Assert.Equal(("https://example.org/pax", false), (opened?.AbsoluteUri, review.ShouldShowReview));
    }

    [Fact]
    public void The_players_rating_is_written_to_the_journal_if_there_is_no_page_for_reviews()
    {
        using var game = new PlayedGame().UntilPlaying();
        game.World.Play(3);
        var review = game.World.Scenes.Find("Game")!.Services!.Resolve<IReviewService>();
        review.RequestReview();
        game.World.Play(1);
        game.Press("Stars4");
        Assert.Contains(game.Services.Resolve<AnalyticsJournal>().Lines, line => line.Contains("social: rated value=4"));
        Assert.Equal((false, false), (review.ShouldShowReview, game.Sees("StarsPopup")));
    }

    [Fact]
    public void Each_start_of_the_game_counts_as_a_session()
    {
        using var folder = new TestFolder();
        for (var run = 1; run <= 2; run++)
        {
            using var game = new PlayedGame(folder.FullName).UntilPlaying();
            var sessions = game.World.Scenes.Find("Game")!.Services!.Resolve<ISessionService>();
            Assert.Equal((run, 0), (sessions.GetSessionCount(), sessions.GetDaysSinceFirstSession()));
        }
    }
}
