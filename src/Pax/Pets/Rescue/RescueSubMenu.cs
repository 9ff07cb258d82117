using Pax.Engine;
using Torvane.Online;
using Torvane.UI;

namespace Torvane.Pax.Pets;

/// <summary>The strays who could move in, and the one that is chosen.</summary>
public sealed class RescueSubMenu : PetsSubMenu
{
    private const int UsualStrays = 3;

    private List<HomelessPetModel> _strays = [];
    private HomelessPetModel? _selectedModel;
    private Repeated<RescuePickWidget> _cards = null!;
    private Arrangement _row = null!, _before = null!, _after = null!;
    private RescueSelectedAnimalWidget _selectedAnimalWidget = null!;
    private Label _nobody = null!, _timeLeft = null!, _videosLeft = null!;
    private VideoButton _videoButton = null!;
    private int _secondsShown, _videosShown;

    [Inject] private readonly RescueUIAdapter _rescue = null!;
    [Inject] private readonly RescueService _rescueService = null!;
    [Inject] private readonly PetDraftSystem _draft = null!;
    [Inject] private readonly IAnalyticsProvider _analytics = null!;
    [Inject] private readonly IPaxAnalyticsService _analyticsService = null!;
    [Inject] private readonly IVideoService _videos = null!;

    public override ePetsSubMenuType SubMenuType => ePetsSubMenuType.RESCUE;
    public override bool Shows(object thing) => thing is HomelessPetModel;

    /// <summary>Chooses a stray, unless the van has one on board: then it is that one.</summary>
    public void Select(HomelessPetModel pet)
    {
        _selectedModel = pet;
        Refresh();
    }

    public override void Refresh()
    {
        _strays = _rescue.GetRescuablePets();
        _selectedModel = _rescue.CurrentRescue ?? (_strays.Contains(_selectedModel!) ? _selectedModel : null);
        _cards.Show(_strays, (card, pet) => card.SetData(pet));
        _before.Share(Math.Max(0, UsualStrays - _strays.Count) / 2f);
        _after.Share(Math.Max(0, UsualStrays - _strays.Count) / 2f);
        _row.Share(_strays.Count);
        _row.Object.Parent!.ActiveSelf = _selectedAnimalWidget.Object.ActiveSelf = _strays.Count > 0;
        _nobody.Object.ActiveSelf = _strays.Count == 0;
        ShowSelected();
    }

    private void ShowSelected()
    {
        for (var place = 0; place < _cards.Count; place++) _cards[place].IsChosen = _cards[place].Model == _selectedModel;
        _selectedAnimalWidget.Refresh(_selectedModel);
        RefreshVideos();
    }

    public override void Tick(float deltaTime)
    {
        _selectedAnimalWidget.Tick();
        if (_draft.LeftRefreshWithVideo != _videosShown) RefreshVideos();
        var seconds = (int)_draft.TimeLeft;
        if (seconds == _secondsShown) return;
        _secondsShown = _videoButton.RemainingTime = seconds;
        _timeLeft.Text = _rescue.GetNextDraftTimeText(seconds);
    }

    protected override void PreShow()
    {
        _selectedModel = null;
        _secondsShown = -1;
        Tick(0);
    }

    protected override void Compose(Layout ui)
    {
        // Fewer stand in the middle, none wider than usual.
        ui.Row(_before = ui.Row(), _row = ui.Cards(), _after = ui.Row()).Gap(0);
        _cards = new Repeated<RescuePickWidget>(_row, (cards, _) => RescuePickWidget.Make(cards, OnRescueSelected).Wide(0).Share());
        _selectedAnimalWidget = ui.Part<RescueSelectedAnimalWidget>().High(240).Share();
        _nobody = ui.Text("UI_RESCUE_NOBODY", TextStyle.Message).High(120);
        ui.Row(
            ui.Icon("clock", 26),
            _timeLeft = ui.Label("TimeLeft", TextStyle.Second).Share(),
            _videoButton = ui.Video("RescueVideoButton", "RescueRefresh", OnVideoWatched, "UI_DRAFT_NOW", _videosLeft = ui.VideosLeft())).Gap(8);
        _timeLeft.Wraps = false;
        _videoButton.HasVideoWatchedState = true;
    }

    /// <summary>Also while the van fetches somebody else.</summary>
    private void OnRescueSelected(HomelessPetModel pet)
    {
        if (pet == _selectedModel) return;
        _selectedModel = pet;
        ShowSelected();
    }

    private void OnVideoWatched()
    {
        _rescueService.TryWatchVideo();
        _draft.RefreshCandidatesWithVideo();
        RefreshVideos();
        _analyticsService.SendPaxEvent("VIDEO_WATCHED", ["Rescue"]);
        _analytics.SendEvent(new ShowAdEvent(
            _videos.HasNoAds ? ShowAdEvent.eShowAdWatch.NO_ADS : ShowAdEvent.eShowAdWatch.VIDEO,
            ShowAdEvent.eShowAdOrigin.REFRESH_RESCUE_DRAFT));
    }

    private void RefreshVideos()
    {
        _videosShown = _draft.LeftRefreshWithVideo;
        _videoButton.VideoWatched = !_draft.CanRefreshFromVideo();
        _videosLeft.Text = string.Format(World.Texts.Get(_videos.KeyOf("UI_ADS")), _videosShown, _draft.MaxRefreshWithVideo);
    }
}
