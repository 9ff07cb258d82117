using Pax.Engine;
using Torvane.Online;
using Torvane.UI;

namespace Torvane.Pax.GameUi;

/// <summary>A popup in which the player rates the game with one to five stars. The rating is sent to analytics.</summary>
public sealed class StarsPopup : PaxMenu
{
    private const int MostStars = 5;

    [Inject] private readonly StarsPopupController _controller = null!;

    protected override void Compose(Layout ui) => ui.Popup(PopupPlace.Question, "UI_REVIEW_TITLE", "star",
        ui.Panel(ui.Text("UI_STARS_MESSAGE", TextStyle.Message)),
        ui.Cards([.. Enumerable.Range(1, MostStars).Select(stars => StarsButton(ui, stars))]),
        closeButton = ui.Button("StarsReject", "UI_REVIEW_REJECT", () => { }));

    private ButtonBase StarsButton(Layout ui, int stars) => ui.Button<ButtonBase>(
        $"Stars{stars}", () => _controller.Rate(stars, MostStars), Tone.Blue,
        ui.Icon("star", 30), ui.Label("Text", TextStyle.Button, $"{stars}")).High(72);
}

public sealed class StarsPopupController(IAnalyticsProvider analytics, NotificationsService notifications, World world)
    : MenuController<StarsPopup>
{
    internal void Rate(int stars, int most)
    {
        analytics.SendEvent(new RateEvent(most, stars));
        HideMenu();
        notifications.EnqueueNotification(new NotificationModel(
            this, () => world.Texts.Get("UI_STARS_THANKS_TITLE"), () => world.Texts.Get("UI_STARS_THANKS"), "star", Focus: null));
    }
}
