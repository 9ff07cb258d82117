using System.Numerics;
using Pax.Engine;
using Torvane.UI;

namespace Torvane.Pax.Pets;

/// <summary>Page of the pets menu that lists all pets in the shelter, grouped by type.</summary>
public sealed class ShelterSubMenu : PetsSubMenu
{
    private Repeated<PetGroupWidget> _groups = null!;
    private ScrollView _scroll = null!;

    [Inject] private readonly AnimalInfoPopupController _infoPopup = null!;

    public override ePetsSubMenuType SubMenuType => ePetsSubMenuType.SHELTER;

    public override void Refresh() =>
        _groups.Show([.. PetsCollectionUIAdapter.GetPetTypes()], static (group, type) => group.SetData(type));

    protected override void PreShow() => _scroll.Position = Vector2.UnitY;

    protected override void Compose(Layout ui)
    {
        _scroll = ui.List("Guests");
        _groups = new Repeated<PetGroupWidget>(
            _scroll.Content!, (list, _) => list.Part<PetGroupWidget>(group => group.OnPetClicked = _infoPopup.ShowMenu));
    }
}

/// <summary>Lists the shelter pets of one type, under a heading with the number of pets and baskets.</summary>
public sealed class PetGroupWidget : Component
{
    private Label _name = null!, _amount = null!, _nobody = null!;
    private Repeated<PetInfoWidget> _cards = null!;

    [Inject] private readonly PetsUIAdapter _pets = null!;
    [Inject] private readonly ShelterUIAdapter _shelter = null!;

    public Action<ShelterPetController> OnPetClicked { get; set; } = null!;

    public void SetData(ePetType type)
    {
        _name.Text = _pets.GetNameForType(type);
        _amount.Text = $"{_shelter.CalculateCurrentAmountForType(type)}/{_shelter.CalculateCurrentCapacityForType(type)}";
        List<ShelterPetController> pets = [.. _shelter.GetPetsInShelterOfType(type)];
        _nobody.Object.ActiveSelf = pets.Count == 0;
        _cards.Show(pets, static (card, pet) => card.SetData(pet));
    }

    protected override void OnCreated()
    {
        var ui = new Layout(Object);
        ui.Row(_name = ui.Label("TypeName", TextStyle.RowTitle).Share(), _amount = ui.Label("Amount", TextStyle.RowTitle));
        _nobody = ui.Text("UI_SHELTER_NOBODY", TextStyle.Second);
        _cards = new Repeated<PetInfoWidget>(this, (list, index) => PetInfoWidget.Make(list, $"ShelterPetWidget_{index}", OnPetClicked));
    }
}
