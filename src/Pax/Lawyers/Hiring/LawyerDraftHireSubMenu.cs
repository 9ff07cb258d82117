using Pax.Engine;
using Torvane.Core.Audio;
using Torvane.UI;

namespace Torvane.Pax.Lawyers;

/// <summary>Who would like to work here, and what the player offers. Everybody listens to one offer.</summary>
public sealed class LawyerDraftHireSubMenu : SubMenu
{
    private readonly List<LawyerDraftCandidate> _candidates = [];
    private Repeated<CandidateCard> _cards = null!;
    private LawyerDetailInfoWidget _details = null!;
    private Arrangement _offerInProgress = null!;
    private OfferStamp _stamp = null!;
    private Label _question = null!, _offerValue = null!, _paid = null!, _probability = null!, _timeLeft = null!, _videosLeft = null!, _desk = null!;
    private ButtonBase _makeOfferButton = null!, _spinsButton = null!, _deskButton = null!;
    private ButtonRepeatable _reduceSalaryButton = null!, _increaseSalaryButton = null!;
    private VideoButton _refreshVideoButton = null!;
    private LawyerDraftCandidate? _currentCandidate;
    private float _currentSalary, _firstOffer;
    private int _secondsShown, _videosShown;

    [Inject] private readonly LawyerDraftMenuController _controller = null!;
    [Inject] private readonly LawyerDraftSystem _draft = null!;
    [Inject] private readonly LawyerHiringSystem _hiring = null!;
    [Inject] private readonly UIZonesAdapter _zones = null!;
    [Inject] private readonly UILawyerAdapter _adapter = null!;
    [Inject] private readonly ISoundService _sounds = null!;
    [Inject] private readonly PaxUISystem _uiSystem = null!;
    [Inject] private readonly UIButtonVisibilityService _visibility = null!;
    [Inject] private readonly IReputationSystem _reputation = null!;
    [Inject] private readonly IVideoService _videos = null!;

    /// <summary>
    /// Whoever answers stays in sight as long as the page is open. If another candidate or another amount comes up by itself, the
    /// button rests, so that the player can read it first.
    /// </summary>
    public override void Refresh()
    {
        var candidate = _currentCandidate;
        var offer = _firstOffer;
        if (candidate is null || !_draft.DraftCandidates.Contains(candidate)) ShowCandidates();
        else ShowChosen();
        if (candidate is not null && (candidate, offer) != (_currentCandidate, _firstOffer)) _makeOfferButton.Rest();
        RefreshVideos();
    }

    /// <summary>Whoever has answered before is no longer there.</summary>
    private void ShowCandidates()
    {
        _candidates.Clear();
        _candidates.AddRange(_draft.DraftCandidates.Where(candidate => !candidate.OfferReceived));
        // There is room for whoever has most gifts, so the buttons below stay where they are.
        foreach (var candidate in _candidates)
        {
            _details.SetLawyer(candidate.candidate);
            _details.Object.Get<Arrangement>()!.MakeRoom();
        }
        Select(_candidates.FirstOrDefault());
    }

    public override void Tick(float deltaTime)
    {
        if (_draft.LeftRefreshWithVideo != _videosShown) RefreshVideos();
        var seconds = (int)_draft.TimeLeft;
        if (seconds == _secondsShown) return;
        _secondsShown = _refreshVideoButton.RemainingTime = seconds;
        _timeLeft.Text = _adapter.GetNextDraftTimeText(seconds);
    }

    protected override void PreShow()
    {
        _currentCandidate = null;
        _secondsShown = -1;
        Tick(0);
        _spinsButton.Object.ActiveSelf = _visibility.IsEnabled("ShopButton") && _uiSystem.IsThere("SpinsTab");
    }

    protected override void Compose(Layout ui)
    {
        const float gap = 6; // All of it fits into wide windows.
        Object.Get<Arrangement>()!.Gap(gap);
        var row = ui.Cards();
        _cards = new Repeated<CandidateCard>(row, (cards, place) =>
            LawyerCards.Candidate(cards, $"CandidateWidget_{place}", () => Select(_candidates[place])).Wide(0).Share());
        _details = LawyerCards.Details(ui);
        _details.Object.Get<Arrangement>()!.Steady();
        _question = ui.Label("Answer", TextStyle.CardTitle);
        _reduceSalaryButton = ui.Step("OfferLessButton", -1, ChangeOffer);
        _increaseSalaryButton = ui.Step("OfferMoreButton", 1, ChangeOffer);
        _offerInProgress = ui.Column(
            // Both lines together are lower than the buttons, so nothing moves when the second one comes.
            ui.Row(_reduceSalaryButton, ui.Column(_offerValue = ui.Label("Offer", TextStyle.Number),
                _paid = ui.Label("Paid", TextStyle.Second with { Align = TextAlign.Center })).Gap(0).Share(), _increaseSalaryButton),
            _probability = ui.Label("Chance", TextStyle.CardTitle),
            _makeOfferButton = ui.Button("MakeOfferButton", "UI_DRAFT_MAKE_OFFER", MakeOffer, Tone.Green)).Gap(Theme.CardGap);
        _paid.Wraps = false;
        _deskButton = ui.Button<ButtonBase>("DeskButton", ShowDesk, Tone.Green, _desk = ui.Label("Text", TextStyle.Button));
        ui.Column(_question, _offerInProgress, _stamp = OfferStamp.Make(ui), _deskButton).Gap(Theme.CardGap).Steady();
        ui.Row(
            ui.Icon("clock", 26),
            ui.Column(_timeLeft = ui.Label("TimeLeft", TextStyle.Second), _videosLeft = ui.Label("VideosLeft", TextStyle.Second))
                .Gap(0).Share(),
            _refreshVideoButton = ui.Video("DraftVideoButton", "REFRESH_DOCTOR_DRAFT", RefreshWithVideo, "UI_DRAFT_NOW")).Gap(8);
        _refreshVideoButton.HasVideoWatchedState = true;
        _spinsButton = ui.Button("LawyerSpinsButton", "UI_GACHA_SHOP", () => _uiSystem.Open("SpinsTab"), Tone.Orange).High(48);
    }

    private void Select(LawyerDraftCandidate? candidate)
    {
        _currentCandidate = candidate;
        _firstOffer = 0;
        ShowChosen();
    }

    /// <summary>With the reputation of the practice wages rise, and an offer begins anew.</summary>
    private void ShowChosen()
    {
        _details.Object.ActiveSelf = _currentCandidate is not null;
        if (_currentCandidate is { candidate: var lawyer })
        {
            _details.SetLawyer(lawyer);
            var first = _adapter.GetFirstOffer(lawyer);
            if (first != _firstOffer) _currentSalary = _firstOffer = first;
        }
        RefreshOffer();
    }

    private void ChangeOffer(int steps)
    {
        if (_currentCandidate is not { candidate: var lawyer }) return;
        if (steps > 0 && !_adapter.CanIncreaseCurrentSalaryOffer(lawyer, _currentSalary)) return;
        if (steps < 0 && !_adapter.CanReduceCurrentSalaryOffer(lawyer, _currentSalary)) return;
        _currentSalary += steps * _adapter.GetLawyerSalaryOfferIncrement(lawyer);
        RefreshOffer();
    }

    private void RefreshOffer(bool isNew = false)
    {
        RefreshCards();
        ShowStamp(isNew);
        _offerInProgress.Object.ActiveSelf = _currentCandidate is { OfferReceived: false };
        var answer = World.Texts.Get(_currentCandidate switch
        {
            null => "UI_DRAFT_EMPTY",
            { Hired: true, candidate.Office: not null } => "UI_DRAFT_SEATED",
            { Hired: true } => "UI_DRAFT_ACCEPTED",
            { OfferReceived: true } => "UI_DRAFT_REFUSED",
            _ => "UI_DRAFT_YOUR_OFFER",
        });
        RefreshDesk();
        // The way to her desk takes the room of the wage, which stands on her card too.
        _question.Text = answer + _currentCandidate switch
        {
            { OfferReceived: false } => Note,
            { } answered when !_deskButton.Object.ActiveSelf => $"\n{DescribeAnsweredOffer(answered)}",
            _ => "",
        };
        if (_currentCandidate is not { OfferReceived: false, candidate: var lawyer }) return;
        _increaseSalaryButton.Interactable = _adapter.CanIncreaseCurrentSalaryOffer(lawyer, _currentSalary);
        _reduceSalaryButton.Interactable = _adapter.CanReduceCurrentSalaryOffer(lawyer, _currentSalary);
        _offerValue.Text = _adapter.GetOfferText(_currentSalary);
        _paid.Text = _adapter.GetPaidText(_currentSalary, lawyer);
        _paid.Object.ActiveSelf = _paid.Text != "";
        _probability.Text = _adapter.GetHireProbabilityText(_currentSalary, lawyer);
        _probability.Color = _adapter.GetHireProbabilityColor(_currentSalary, lawyer);
    }

    private void RefreshCards() => _cards.Show(_candidates, (card, shown) =>
    {
        var person = card.Object.Get<LawyerDetailInfoWidget>()!;
        person.SetLawyer(shown.candidate);
        person.Salary!.Text = _adapter.GetShortSalaryText(shown.candidate);
        card.IsChosen = shown == _currentCandidate;
        card.ShowAnswer(shown.OfferReceived ? shown.Hired : null);
    });

    /// <summary>
    /// Warns that nobody else can be hired, or that somebody without an office is paid all the same. Otherwise it says why wages rise,
    /// though not to a practice that nobody knows yet.
    /// </summary>
    private string Note
    {
        get
        {
            var (color, key) = !_hiring.CanHire() ? (Theme.Bad, "UI_DRAFT_FULL")
                : _currentCandidate is { candidate: var lawyer } && _controller.FindDeskFor(lawyer) is null ? (Theme.Bad, "UI_DRAFT_NO_OFFICE")
                : _reputation.GetReputationLevel().visualLevel > 1 ? (Theme.Neutral, "UI_DRAFT_REPUTATION") : default;
            return key is null ? "" : $"  <size=13>{color.Tag}{World.Texts.Get(key)}";
        }
    }

    /// <summary>The wage that was offered. If the lawyer took it and research pays a part, what is left to pay stands beside it.</summary>
    private string DescribeAnsweredOffer(LawyerDraftCandidate answered)
    {
        var offer = _adapter.GetOfferText(answered.OfferReceivedAmount);
        var paid = answered.Hired ? _adapter.GetPaidText((float)answered.OfferReceivedAmount, answered.candidate) : "";
        return paid == "" ? offer : $"{offer}  <size=13>{Theme.Neutral.Tag}{paid}";
    }

    private void MakeOffer()
    {
        if (_currentCandidate is not { } candidate) return;
        var isHired = _controller.OnClickMakeOffer(_currentSalary, candidate);
        _sounds.PlaySound(isHired ? Sounds.DialogSmile : Sounds.DialogShy);
        RefreshOffer(isNew: candidate.OfferReceived);
    }

    /// <summary>Whoever says yes smiles, also when she is looked at again.</summary>
    private void ShowStamp(bool isNew)
    {
        _stamp.Object.ActiveSelf = false;
        _details.Portrait.Smiles = _currentCandidate is { Hired: true };
        if (_currentCandidate is { OfferReceived: true, Hired: var isHired }) _stamp.Show(isHired, isNew);
    }

    /// <summary>Whoever has just been hired, and has no office, asks for one: that which lacks her most is one press away.</summary>
    private void RefreshDesk()
    {
        var office = _currentCandidate is { Hired: true, candidate: { Office: null } hired } ? _controller.FindDeskFor(hired) : null;
        _deskButton.Object.ActiveSelf = office is not null && _visibility.IsEnabled(_deskButton.Name);
        if (office is not null) _desk.Text = string.Format(World.Texts.Get("UI_DRAFT_DESK"), _zones.GetNameWithNumber(office.Id));
    }

    private void ShowDesk()
    {
        if (_currentCandidate is not { Hired: true, candidate: var hired }) return;
        _controller.Seat(hired);
        RefreshOffer();
    }

    private void RefreshWithVideo()
    {
        _controller.OnVideoWatched();
        RefreshVideos();
    }

    private void RefreshVideos()
    {
        _videosShown = _draft.LeftRefreshWithVideo;
        _refreshVideoButton.VideoWatched = !_draft.CanRefreshFromVideo();
        _videosLeft.Text = string.Format(World.Texts.Get(_videos.KeyOf("UI_DRAFT_FILMS")), _videosShown, _draft.MaxRefreshWithVideo);
    }
}
