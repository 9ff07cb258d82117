using Pax.Engine;
using Torvane.Core.Audio;
using Torvane.UI;

namespace Torvane.Pax.Pets;

/// <summary>Shows the breed, skin and tags of a stray who has just moved into the shelter. The music pauses while this popup is open.</summary>
public sealed class RescueSucceedPopup : PaxMenu
{
    private const float TagWidth = 150;

    private Pet3D _view = null!;
    private Label _name = null!, _skin = null!, _newLabel = null!;
    private Picture _skinIcon = null!;
    private PetTagsWidget _tags = null!;
    private Group _description = null!;
    private bool _holdsMusic;

    [Inject] private readonly PetsCollectionUIAdapter _collection = null!;
    [Inject] private readonly PaxGameStaticModel _data = null!;
    [Inject] private readonly IMusicService _music = null!;

    public void SetData(ShelterPetController pet, bool isNewPet)
    {
        var model = pet.PetModel;
        var skin = _data.GetPetModel(model.TemplateId)?.skinId ?? "";
        Popup!.Icon.Image = "pets"; // RevealDescription replaces it with the pet's portrait.
        Popup.Title.Text = string.Format(World.Texts.Get("UI_RESCUE_SUCCEED_TITLE"), model.Name);
        World.Tweens.Kill(_description);
        _description.Alpha = 0;
        if (isNewPet) _view.Unpack(model.TemplateId, "happy", () => RevealDescription(model.TemplateId));
        else
        {
            _view.SetPetToDisplay(model.TemplateId, "happy");
            RevealDescription(model.TemplateId);
        }
        _name.Text = _collection.GetBreedName(model.Breed);
        _skin.Text = World.Texts.Get($"PET_SKIN_{skin.ToUpperInvariant()}", "PETS");
        _skinIcon.Image = $"icon_color_{skin}";
        _newLabel.Object.ActiveSelf = isNewPet;
        _tags.RefreshTags(model.Tags);
        var tagsInRow = model.Tags.Count == 3 && !Popup.IsDocked ? 3 : 2;
        _tags.Wide(tagsInRow * (TagWidth + PetTagsWidget.Gap));
    }

    protected override void Compose(Layout ui)
    {
        _skinIcon = ui.Icon("icon_color_WHITE", 26);
        var description = ui.Column(
            ui.Row(_name = ui.Label("BreedName", TextStyle.Title).Share(), _skinIcon, _skin = ui.Label("Skin", TextStyle.Body)).Gap(6),
            _newLabel = ui.Text("UI_RESCUE_SUCCEED_NEW", TextStyle.Body with { Color = Theme.Good }),
            ui.Text("UI_RESCUE_LOVES", TextStyle.Second), ui.Row(_tags = PetTagsWidget.Make(ui, TagWidth, tileForEach: true)));
        _description = description.Object.Need<Group>();
        ui.Popup(PopupPlace.Middle, "", "pets", ui.Panel(_view = Pet3D.Make(ui, 260, Color.Hex("#FFE07A")), description));
    }

    private void RevealDescription(string petId)
    {
        Popup!.Icon.Image = _collection.GetPortraitForPet(petId);
        _description.FadeTo(1, Theme.FadeSeconds);
    }

    protected override void PreShow()
    {
        if (!_holdsMusic) _music.PauseMusic();
        _holdsMusic = true;
    }

    /// <summary>Resumes the music, also if the game ends while the popup is open.</summary>
    protected override void OnDisabled()
    {
        if (_holdsMusic) _music.ResumeMusic();
        _holdsMusic = false;
    }
}

public sealed class RescueSucceedPopupController(RescueService rescue) : MenuController<RescueSucceedPopup>
{
    public void ShowMenu(ShelterPetController pet, bool isNewPet)
    {
        menu.SetData(pet, isNewPet);
        ShowMenu();
    }

    protected override void InitializeInternal() => rescue.PetMovedIn += ShowMenu;
    protected override void DisposeInternal() => rescue.PetMovedIn -= ShowMenu;
}
