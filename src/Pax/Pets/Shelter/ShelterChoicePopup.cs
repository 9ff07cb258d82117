using Pax.Engine;
using Torvane.Core.Game.Utils.ExtensionMethods;
using Torvane.Online;
using Torvane.UI;

namespace Torvane.Pax.Pets;

/// <summary>One place in an area: who is there, and who could be.</summary>
public sealed class ShelterChoicePopup : PaxMenu
{
    private ShelterChoiceWidgetAssigned _assigned = null!;
    private ShelterServedWidget _served = null!;
    private Component _nobody = null!, _robot = null!;
    private ShelterBuyManagerWidget _offer = null!;
    private ButtonBase _assignButton = null!, _replaceButton = null!;

    [Inject] private readonly ShelterChoicePopupController _controller = null!;
    [Inject] private readonly UIZonesAdapter _zones = null!;

    /// <summary>As in the folder below and the list above: none comes or goes while the player fills a place.</summary>
    public override HeaderTabs Tabs => HeaderTabs.All;

    /// <summary>The place is free, and no robot fills it.</summary>
    public bool CanOnlyAssign => _nobody.Object.ActiveSelf && !_robot.Object.ActiveSelf;

    /// <param name="served">Whoever had the place just before.</param>
    /// <param name="isHappier">It has brought that one a heart.</param>
    public void SetData(BaseRoomController area, ShelterPetController? pet, ShelterPetController? served, bool isHappier)
    {
        Popup!.Icon.Image = _zones.GetHeaderIcon(area);
        Popup.Title.Text = _zones.GetZoneName(area);
        _assigned.Object.ActiveSelf = _replaceButton.Object.ActiveSelf = pet is not null;
        _assignButton.Object.ActiveSelf = pet is null;
        _nobody.Object.ActiveSelf = pet is null && served is null;
        _served.SetData(pet is null ? served : null, isHappier);
        if (pet is not null) _assigned.SetData(pet, area);
        var type = _zones.GetShelterZoneType(area);
        _robot.Object.ActiveSelf = _zones.HasAutoManagerForZone(type);
        _offer.SetData(type);
    }

    protected override void Compose(Layout ui) => ui.Popup(PopupPlace.Middle, "", "snacks",
        // Whoever is done needs less room than before; the buttons below stay where they are.
        ui.Column(
            _assigned = ui.Part<ShelterChoiceWidgetAssigned>(widget => widget.OnBuyButtonClicked = _controller.OnGemsSpent),
            _served = ui.Part<ShelterServedWidget>().Share(),
            _nobody = ui.Panel(ui.Text("UI_SHELTER_NOBODY_HERE", TextStyle.Message).High(60)).Share()).Steady(),
        _robot = ui.Item(ui.Tile("gear"), ui.Text("UI_SHELTER_ROBOT", TextStyle.RowTitle), null),
        _offer = ui.Part<ShelterBuyManagerWidget>(),
        _assignButton = ui.Button("ShelterAssignOpenButton", "UI_SHELTER_ASSIGN", _controller.OnAssignButtonClicked, Tone.Green),
        // It comes up where somebody has just been sent here.
        _replaceButton = ui.Button("ShelterReplaceButton", "UI_SHELTER_REPLACE", _controller.OnAssignButtonClicked).Calm());

    public override void Refresh() => _controller.Refresh();
    public override bool Shows(object thing) => _controller.HasServed(thing);

    protected override void TickInternal(float deltaTime)
    {
        if (_assigned.Object.ActiveSelf) _assigned.Tick();
    }
}

public sealed class ShelterChoicePopupController(IAnalyticsProvider analytics, AnalyticToolsService analyticsTools)
    : MenuController<ShelterChoicePopup>
{
    internal const string EndOfCare = "end_of_care";

    private BaseRoomController? _area;
    private ISlotView? _clickedSlot;
    private ShelterPetController? _pet, _before, _served;

    /// <summary>The guest's level when he came to this place; above it he is shown as happier.</summary>
    private int _level;

    [Inject] private readonly ShelterAssignPopupController _assignPopup = null!;
    [Inject] private readonly PurchasesService _purchases = null!;
    [Inject] private readonly ShelterService _shelter = null!;
    [Inject] private readonly CurrencyService _currencies = null!;

    /// <summary>Where sending somebody is all that can be done, the guests are shown at once.</summary>
    /// <param name="clickedSlot">The place, as far as the player has said which.</param>
    public void ShowMenu(BaseRoomController area, ISlotView? clickedSlot, ShelterPetController? pet)
    {
        _area = area;
        _clickedSlot = clickedSlot ?? FindPlaceOf(pet, area);
        _pet = null;
        SetData(pet);
        var showing = ShowMenu();
        if (menu.CanOnlyAssign && _shelter.ShelterPets.Count > 0) showing.OnComplete(OnAssignButtonClicked);
    }

    public void SetData(ShelterPetController? pet)
    {
        _before = _pet;
        _pet = pet;
        _served = null;
        if (pet is not null) _level = pet.PetModel.Level;
        Refresh();
    }

    internal bool HasServed(object pet) => pet == _served;

    internal void Refresh()
    {
        if (_area is not null) menu.SetData(_area, _pet, _served, isHappier: _served?.PetModel.Level > _level);
    }

    internal void OnAssignButtonClicked()
    {
        if (_area is null) return;
        if (_pet is not null) _clickedSlot = FindPlaceOf(_pet, _area);
        _assignPopup.ShowMenu(_area, _clickedSlot);
    }

    /// <summary>Whoever is served strolls about, and then holds another spot as well.</summary>
    private static ISlotView? FindPlaceOf(ShelterPetController? pet, BaseRoomController area) => area.Slots.Slots
        .FirstOrDefault(slot => slot.Type == (int)eSlotType.Process && slot.PersonId == pet?.model.id)?.view;

    /// <summary>Gems that are paid just as the guest is done stay spent.</summary>
    internal void OnGemsSpent(int gemsCost, ShelterPetController pet)
    {
        if (_area is not { model.id: var area }) return;
        const SpendGemsEvent.eSpendGamesEventType kind = SpendGemsEvent.eSpendGamesEventType.SKIP_SHELTER;
        var rank = analyticsTools.Rank;
        _purchases.SpendPremiumCurrency(CurrencyService.GEMS_CURRENCY, gemsCost, "AccelerateShelter", area,
            () => analytics.SendEvent(new SpendGemsEvent(kind, area, rank, gemsCost)),
            onNoCurrency: () => analytics.SendEvent(new LackGemsEvent(kind, area, rank, _currencies.Gems)),
            brings: new Goods(EndOfCare, 1, pet.Process.WaitId) { Wait = $"{pet.Process.StartProcessTimestamp}" });
    }

    protected override void InitializeInternal()
    {
        _shelter.PetChanged += OnPetChanged;
        _shelter.PetLeft += OnPetChanged;
        _shelter.PetServed += OnPetServed;
        _shelter.PetAssignedToSlot += OnPetAssignedToSlot;
    }

    protected override void DisposeInternal()
    {
        _shelter.PetChanged -= OnPetChanged;
        _shelter.PetLeft -= OnPetChanged;
        _shelter.PetServed -= OnPetServed;
        _shelter.PetAssignedToSlot -= OnPetAssignedToSlot;
    }

    /// <summary>A robot may have been faster than the player.</summary>
    private void OnPetAssignedToSlot(ShelterPetController pet)
    {
        if (_uiSystem.IsStacked(menu) && _pet is null && pet.Process.ProcessZoneId == _area?.model.id) SetData(pet);
    }

    /// <summary>The player has waited for it: what it brought is seen here. A new level may have freed the place a moment before.</summary>
    private void OnPetServed(ShelterPetController pet)
    {
        if (pet != _pet && (_pet is not null || pet != _before) || !_uiSystem.IsStacked(menu)) return;
        SetData(null);
        _served = pet;
        Refresh();
    }

    /// <summary>Whoever is done, or has left, is no longer here.</summary>
    private void OnPetChanged(ShelterPetController pet)
    {
        if (pet == _pet && pet.Process.ProcessZoneId != _area?.model.id) SetData(null);
    }
}

/// <summary>Whoever has the place: waiting for its portion, or served and for how long.</summary>
public sealed class ShelterChoiceWidgetAssigned : Component
{
    private AnimalPortraitWidget _portrait = null!;
    private Label _title = null!, _status = null!, _waiting = null!;
    private Picture _icon = null!;
    private ProgressBar _progress = null!;
    private OroVideosGemsButton _sooner = null!;
    private ShelterPetController? _pet;
    private BaseRoomController _area = null!;
    private TimedJobController? _job;
    private int _secondsShown;

    [Inject] private readonly ITimeToGemsService _timeToGems = null!;
    [Inject] private readonly UIZonesAdapter _zones = null!;

    public Action<int, ShelterPetController> OnBuyButtonClicked { get; set; } = null!;

    private int Price => _pet is null ? 0 : _timeToGems.GetGemsCost(_pet.Process.RemainingTimeUnscaled);

    public void SetData(ShelterPetController pet, BaseRoomController area)
    {
        _pet = pet;
        _area = area;
        _job = null;
        _portrait.SetData(pet);
        _title.Text = pet.PetModel.Name;
        ShowWaiting();
        Tick();
    }

    public void Tick()
    {
        if (_pet?.Process is not { State: eShelterPetProcessState.PROCESSING, Job: { } job } process) return;
        if (job != _job) ShowProcessing(job);
        _progress.Value = process.Progress;
        var left = (int)MathF.Ceiling(process.RemainingTimeUnscaled);
        if (left == _secondsShown) return;
        _secondsShown = left;
        _progress.Label.Text = left.ToShortReadableTime(World.Texts, -1, TIME_UNIT.SECOND, TIME_UNIT.DAY);
        _sooner.Show(left, Price);
    }

    protected override void OnCreated()
    {
        var ui = new Layout(Object);
        _portrait = AnimalPortraitWidget.Make(ui, 88);
        _title = ui.Label("PetName", TextStyle.Title);
        _status = ui.Label("Status", TextStyle.Body);
        _waiting = ui.Label("Waiting", TextStyle.Body);
        _icon = ui.Icon("", 28);
        _progress = ui.Progress("CareBar");
        _sooner = ui.VideosAndGems("ShelterFinish", Buy, saved => _job?.Tick(saved), _progress).Share();
        var told = ui.Column(_title, ui.Row(_icon, _status.Share()).Gap(6)).Gap(6);
        ui.Panel(ui.Row(_portrait, told.Share()).Gap(14), ui.Row(_waiting.Share(), _sooner).High(GameLayout.ActionHeight));
    }

    private void Buy()
    {
        if (_pet is { Process.Job.IsFinished: false } pet) OnBuyButtonClicked(Price, pet);
    }

    private void ShowWaiting()
    {
        Show(isServed: false);
        _waiting.Text = World.Texts.Get($"UI_SHELTER_{_zones.GetShelterZoneType(_area)}_WAITING");
    }

    private void ShowProcessing(TimedJobController job)
    {
        _job = job;
        _secondsShown = -1;
        Show(isServed: true);
        var type = _zones.GetShelterZoneType(_area).ToString();
        _status.Text = World.Texts.Get($"UI_SHELTER_{type}_ACTIVE");
        _icon.Image = $"icon_shelter_{type.ToLowerInvariant()}_active";
        _sooner.SetData(_pet!.Process.WaitId, (int)job.model.duration, $"{type.ToLowerInvariant()}ShelterAccelerate");
    }

    private void Show(bool isServed)
    {
        _waiting.Object.ActiveSelf = !isServed;
        _status.Object.Parent!.ActiveSelf = _sooner.Object.ActiveSelf = isServed;
    }
}

/// <summary>Whoever has just been served: how far it is to the next heart, or with a new one what it loves.</summary>
public sealed class ShelterServedWidget : Component
{
    private AnimalPortraitWidget _portrait = null!;
    private Label _title = null!, _words = null!;
    private ProgressBar _hearts = null!;
    private PetTagsWidget _loves = null!;
    private ShelterPetController? _pet;

    public void SetData(ShelterPetController? pet, bool isHappier)
    {
        var isNew = pet is not null && pet != _pet;
        _pet = pet;
        Object.ActiveSelf = pet is not null;
        if (pet is not { PetModel: var model }) return;
        var wishes = model.RequirementsModel;
        var most = wishes.GetMaxRequirementsAmount();
        var given = most - wishes.GetPendingRequirementsAmount();
        _portrait.SetData(pet);
        _title.Text = model.Name;
        _words.Localize(isHappier ? "UI_SHELTER_SERVED_LEVEL" : "UI_SHELTER_SERVED");
        _hearts.Object.ActiveSelf = !isHappier && !pet.IsAtMaxLevel;
        _hearts.Value = most > 0 ? (float)given / most : 0;
        _hearts.Label.Text = $"<sprite name=heart> {given}/{most}";
        _loves.Object.ActiveSelf = !_hearts.Object.ActiveSelf;
        _loves.RefreshTags(model.Tags);
        if (isNew) _portrait.Object.Beat(1.15f, 2 * Theme.BadgeSeconds);
    }

    protected override void OnCreated()
    {
        var ui = new Layout(Object);
        _portrait = AnimalPortraitWidget.Make(ui, 88);
        _title = ui.Label("PetName", TextStyle.Title);
        _words = ui.Label("Words", TextStyle.Body);
        _hearts = ui.Progress("HeartBar", "gold");
        _loves = PetTagsWidget.Make(ui, 108);
        var brought = ui.Column(_hearts, _loves).High(GameLayout.ActionHeight);
        brought.Align = Points.Left;
        ui.Panel(ui.Row(_portrait, ui.Column(_title, _words).Gap(6).Share()).Gap(14), brought).Share();
    }
}

/// <summary>The robot that would do it all by itself. It is on offer once the area has stood for a while, and there is a shop.</summary>
public sealed class ShelterBuyManagerWidget : Component
{
    private const string Shop = "ShopButton";

    private Picture _icon = null!;

    [Inject] private readonly UIManagersAdapter _managers = null!;
    [Inject] private readonly UIZonesAdapter _zones = null!;
    [Inject] private readonly PaxUISystem _uiSystem = null!;
    [Inject] private readonly UIButtonVisibilityService _buttons = null!;
    [Inject] private readonly ShopMenuController _shop = null!;

    public void SetData(eSlotZoneType type)
    {
        _icon.Image = type switch
        {
            eSlotZoneType.FOOD => "cat_robot", eSlotZoneType.TOYS => "bird_robot", eSlotZoneType.BATH => "octopus_robot", _ => "",
        };
        Object.ActiveSelf = _uiSystem.IsThere(Shop) && _buttons.IsEnabled(Shop) && _managers.IsAutoManagerZoneUnlockedAndTimeElapsed(type.ToString())
            && !_zones.HasAutoManagerForZone(type);
    }

    protected override void OnCreated()
    {
        var ui = new Layout(Object);
        ui.Item(_icon = ui.Icon("", 46), ui.Text("UI_SHELTER_ROBOT", TextStyle.RowTitle), null,
            ui.Button("ShelterShopButton", "UI_GO_TO_SHOP", () => _shop.Show(ShopMenu.eFocusTarget.AUTOMANAGERS), Tone.Orange)
                .Size(130, 46).Calm());
    }
}
