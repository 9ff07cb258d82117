using Pax.Engine;
using Torvane.Core.Game.Utils.ExtensionMethods;
using Torvane.UI;

namespace Torvane.Pax.Pets;

/// <summary>Offers the current booster for a video. If the player closes the popup without watching, the booster is lost.</summary>
public sealed class EmergenciesBoosterPopup : PaxMenu
{
    private Label _description = null!;
    private bool _videoWatched;

    [Inject] private readonly EmergenciesBoosterSystem _boosters = null!;
    [Inject] private readonly EmergenciesBoosterPopupController _controller = null!;
    [Inject] private readonly IVideoService _videos = null!;

    protected override void Compose(Layout ui) => ui.Popup(PopupPlace.Middle, "UI_BOOST_TITLE", "espresso",
        ui.Panel(_description = ui.Label("Description", TextStyle.Message)),
        ui.Video("EmergenciesBoostVideoButton", "EmergenciesSpeed", ActivateBooster));

    protected override void PreShow()
    {
        _videoWatched = false;
        if (_boosters.CurrentBooster is { } booster)
            _description.Text = string.Format(World.Texts.Get(_videos.KeyOf("UI_BOOST_DESCRIPTION")),
                (booster.BoostBonus * 100).ToDotSeparated("N0"), booster.Duration);
        else World.Log.Error("Booster shouldnt be null here");
    }

    protected override void PreHide()
    {
        if (!_videoWatched) _boosters.CurrentBooster?.SetInactive();
    }

    /// <summary>Closes the popup when the booster has ended, for example because the emergency is over.</summary>
    protected override void TickInternal(float deltaTime)
    {
        if (_boosters.CurrentBooster is null) _controller.TryHide();
    }

    private void ActivateBooster()
    {
        if (_boosters.CurrentBooster is { } booster)
        {
            _videoWatched = true;
            booster.SetActive();
            _controller.TryHide();
        }
        else World.Log.Warning("Video watched but booster was not active");
    }
}

public sealed class EmergenciesBoosterPopupController : MenuController<EmergenciesBoosterPopup>
{
    public void TryHide()
    {
        if (_uiSystem.CanHide(menu)) HideMenu();
    }
}
