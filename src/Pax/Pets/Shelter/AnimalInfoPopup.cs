using Pax.Engine;
using Torvane.UI;

namespace Torvane.Pax.Pets;

/// <summary>Shows the name, happiness, needs and tags of one shelter pet. The camera follows the pet while this menu is open.</summary>
public sealed class AnimalInfoPopup : PaxMenu
{
    private AnimalInfoHeaderWidget _header = null!;
    private AnimalInfoHappinessWidget _happiness = null!;
    private PetTagsWidget _tags = null!;
    private ButtonBase _adoptButton = null!, _defendButton = null!;
    private Component _trouble = null!;
    private Picture _troubleIcon = null!;
    private Label _troubleText = null!;
    private MiradorInfoWidget _info = null!;

    [Inject] private readonly AnimalInfoPopupController _controller = null!;
    [Inject] private readonly ShelterUIAdapter _shelter = null!;
    [Inject] private readonly PetsCollectionUIAdapter _collection = null!;

    public ShelterPetController? Pet { get; private set; }

    public void SetData(ShelterPetController pet)
    {
        Pet = pet;
        Refresh();
    }

    public override bool Shows(object thing) => thing == Pet || thing == Pet?.PetModel;

    public override void Refresh()
    {
        if (Pet is not { } pet) return;
        var model = pet.PetModel;
        Popup!.Icon.Image = _collection.GetPortraitForPet(model.TemplateId);
        Popup.Title.Text = model.Name;
        _header.SetData(pet);
        _happiness.SetData(pet);
        _tags.RefreshTags(model.Tags);
        _happiness.Object.ActiveSelf = _adoptButton.Object.ActiveSelf = !model.IsSick;
        _trouble.Object.ActiveSelf = model.IsSick;
        _troubleIcon.Image = _shelter.GetDefenceIcon(pet);
        _defendButton.Object.ActiveSelf = model.NeedsLawyer;
        _troubleText.Localize(model.NeedsLawyer ? "UI_SICK_DESCRIPTION" : "UI_SICK_HEALING_DESCRIPTION");
    }

    protected override void Compose(Layout ui)
    {
        var tagsTitle = ui.Row(
            ui.Text("UI_RESCUE_LOVES", TextStyle.RowTitle).Share(), MakeInfoButton(ui, "TreatsInfoButton", "UI_TREATS_DESCRIPTION"));
        _trouble = ui.Panel(ui.Row(
            _troubleIcon = ui.Icon("icon_requirement_heal", 46),
            _troubleText = ui.Text("UI_SICK_DESCRIPTION", TextStyle.Body).Share(),
            _defendButton = ui.Button("ShelterHealButton", "UI_SICK_DEFEND", _controller.SendCarerToLawyer, Tone.Green).Size(130, 52)).Gap(12));
        _header = ui.Part<AnimalInfoHeaderWidget>(header => header.OnRename = _controller.RenameOrExplain);
        _happiness = ui.Part<AnimalInfoHappinessWidget>(happiness =>
        {
            happiness.MakeInfoButton = MakeInfoButton;
            happiness.OnNeedClicked = _controller.OnNeedClicked;
        });
        _tags = PetTagsWidget.Make(ui, 108, tileForEach: true);
        var tagsPanel = ui.Panel(tagsTitle, _tags);
        _adoptButton = ui.Button("ShelterAdoptButton", "UI_ADOPT_FIND_FAMILY", _controller.OnAdoptClicked, Tone.Green);
        ui.Popup(PopupPlace.BelowRoom, "", "pets", _header, _trouble, _happiness, tagsPanel, _adoptButton);
        _info = ui.Info();
    }

    protected override void InitializeInternal() => _info.Initialize();
    protected override void DisposeInternal() => _info.Dispose();

    protected override void TickInternal(float deltaTime) => _info.Tick(deltaTime);

    protected override void PreHide()
    {
        _info.Hide();
        _controller.UnlockCamera();
    }

    /// <summary>Makes a "?" button that shows or hides the text of this key.</summary>
    private ButtonBase MakeInfoButton(Layout ui, string name, string key)
    {
        ButtonBase button = null!;
        button = ui.Button<ButtonBase>(name, () => _info.Toggle(World.Texts.Get(key), button.Object), Tone.Blue,
            ui.Label("Sign", TextStyle.SmallButton, "?")).Size(34, 34);
        return button;
    }
}

/// <summary>Shows a shelter pet's portrait, breed and current activity, and a text field in which the player can rename the pet.</summary>
public sealed class AnimalInfoHeaderWidget : Component
{
    private AnimalPortraitWidget _portrait = null!;
    private Label _breed = null!, _state = null!;
    private TextField _name = null!;
    private ShelterPetController? _pet;

    [Inject] private readonly PetsUIAdapter _pets = null!;
    [Inject] private readonly ShelterUIAdapter _shelter = null!;

    /// <summary>Called with the name that the player has typed. Returns false if that name isn't allowed.</summary>
    public Func<ShelterPetController, string, bool> OnRename { get; set; } = null!;

    /// <summary>Shows this pet. If the same pet was shown before, a name that the player is typing stays in the text field.</summary>
    public void SetData(ShelterPetController pet)
    {
        if (pet != _pet) _name.Cancel();
        _pet = pet;
        if (!_name.IsEditing) _name.Text = pet.PetModel.Name;
        _portrait.SetData(pet);
        _breed.Text = _pets.GetBreedNameOrUnknown(pet.PetModel.TemplateId);
        _state.Text = _shelter.GetPetCurrentActivity(pet);
    }

    protected override void OnCreated()
    {
        var ui = new Layout(Object);
        _portrait = AnimalPortraitWidget.Make(ui, 84);
        _name = ui.Field("RenameField", Submit, TextStyle.RowTitle);
        Layout.Put(_name, ui.Icon("pencil", 24).At(Points.Right, Points.Right, -10));
        _name.MostLetters = PetNameService.MostLetters;
        _breed = ui.Label("Breed", TextStyle.Body);
        _state = ui.Label("State", TextStyle.Second);
        ui.Panel(ui.Row(_portrait, ui.Column(_name, ui.Row(_breed.Share(), _state)).Gap(4).Share()).Gap(14));
    }

    private void Submit(string name)
    {
        if (_pet is null || name == _pet.PetModel.Name) return;
        if (!OnRename(_pet, name)) _name.Text = _pet.PetModel.Name;
    }
}

/// <summary>Shows a shelter pet's happiness level, and the needs that must be met to raise it.</summary>
public sealed class AnimalInfoHappinessWidget : Component
{
    private readonly List<(string Need, bool IsLoading, bool IsDone)> _shown = [];
    private Label _level = null!, _next = null!, _full = null!;
    private ProgressBar _progress = null!;
    private Arrangement _needs = null!;
    private Repeated<PetRequirementIconDetailedWidget> _icons = null!;

    [Inject] private readonly ShelterUIAdapter _shelter = null!;

    /// <summary>Makes a "?" button from a layout, the button's name and the key of the text that it shows.</summary>
    public Func<Layout, string, string, ButtonBase> MakeInfoButton { get; set; } = null!;

    /// <summary>Called with the name of the need whose icon the player has clicked, such as "FOOD".</summary>
    public Action<string> OnNeedClicked { get; set; } = null!;

    public void SetData(ShelterPetController pet)
    {
        var level = pet.PetModel.Level;
        var isAtMaxLevel = pet.IsAtMaxLevel;
        _full.Object.ActiveSelf = isAtMaxLevel;
        _needs.Object.ActiveSelf = _next.Object.ActiveSelf = _progress.Object.ActiveSelf = !isAtMaxLevel;
        _level.Text = $"<sprite name=heart> {level}";
        if (isAtMaxLevel) return;
        _next.Text = $"{level + 1} <sprite name=heart>";
        var requirements = pet.PetModel.RequirementsModel;
        var total = requirements.GetMaxRequirementsAmount();
        var met = total - requirements.GetPendingRequirementsAmount();
        _progress.Value = total > 0 ? (float)met / total : 0;
        _progress.Label.Text = $"{met}/{total}";
        ShowNeeds(requirements, _shelter.GetPetProcessType(pet));
    }

    /// <summary>
    /// Shows an icon for each portion, such as a meal: first those that the pet still lacks. If it is in care, the first missing portion of the
    /// need that its area serves is marked as loading.
    /// </summary>
    private void ShowNeeds(ShelterPetRequirementsModel requirements, eShelterPetRequirements needInCare)
    {
        _shown.Clear();
        foreach (var (need, amount) in requirements.PendingRequirements)
            for (var i = 0; i < amount; i++) _shown.Add(($"{need}", IsLoading: i == 0 && need == needInCare, IsDone: false));
        foreach (var (need, amount) in requirements.GetCompletedRequirements())
            for (var i = 0; i < amount; i++) _shown.Add(($"{need}", IsLoading: false, IsDone: true));
        _icons.Show(_shown, static (icon, shown) => icon.SetData(shown.Need, shown.IsLoading, shown.IsDone));
    }

    protected override void OnCreated()
    {
        var ui = new Layout(Object);
        _level = ui.Label("Level", TextStyle.RowTitle);
        _next = ui.Label("NextLevel", TextStyle.RowTitle);
        _progress = ui.Progress("HappinessBar", "gold");
        _full = ui.Text("UI_HAPPINESS_MAX", TextStyle.Body);
        _needs = ui.Row().Gap(4);
        ui.Panel(
            ui.Row(ui.Text("UI_HAPPINESS", TextStyle.RowTitle).Share(), MakeInfoButton(ui, "HappinessInfoButton", "UI_HAPPINESS_DESCRIPTION")),
            ui.Row(_level, _progress.Share(), _full.Share(), _next), _needs);
        _icons = new Repeated<PetRequirementIconDetailedWidget>(
            _needs, (row, index) => PetRequirementIconDetailedWidget.Make(row, $"NeedButton_{index}", need => OnNeedClicked(need)));
    }
}

/// <summary>
/// Icon for one portion of a need, such as one meal. Its colour says whether the shelter pet still lacks that portion, is in care for it, or has
/// had it. A click leads to the area that serves the need.
/// </summary>
public sealed class PetRequirementIconDetailedWidget : ButtonBase
{
    private static readonly Color s_missing = Color.Hex("#E4F3FB"), s_servedNow = Color.Hex("#FFE9B5"), s_completed = Color.Hex("#CDEFD9");

    private Picture _icon = null!, _check = null!, _clock = null!;
    private string _need = "";

    [Inject] private readonly PetsUIAdapter _pets = null!;

    public static PetRequirementIconDetailedWidget Make(Layout ui, string name, Action<string> onClick)
    {
        var tile = ui.Tile("").Size(48, 48);
        tile.Object.Name = name;
        tile.CatchesPointer = true;
        var icon = tile.Object.Children[0].Get<Picture>()!;
        var check = ui.Icon("badge-good", 22);
        var clock = ui.Icon("hourglass", 22);
        Layout.Put(check, ui.Icon("check", 12).At(Points.Middle, Points.Middle));
        var corner = System.Numerics.Vector2.UnitX;
        Layout.Put(tile, check.At(corner, Points.Middle, -5, 5), clock.At(corner, Points.Middle, -5, 5));
        var button = tile.Object.Add<PetRequirementIconDetailedWidget>(made =>
        {
            made.Background = tile;
            made._icon = icon;
            made._check = check;
            made._clock = clock;
        });
        button.onClick += () => onClick(button._need);
        return button;
    }

    public void SetData(string requirement, bool isServedNow, bool isCompleted)
    {
        _need = requirement;
        _icon.Image = _pets.GetSpriteForRequirement(requirement);
        _check.Object.ActiveSelf = isCompleted;
        _clock.Object.ActiveSelf = isServedNow && !isCompleted;
        SetColorBackground((isCompleted, isServedNow) switch
        {
            (true, _) => s_completed,
            (false, true) => s_servedNow,
            _ => s_missing,
        });
    }
}
