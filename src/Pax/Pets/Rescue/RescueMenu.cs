using Pax.Engine;
using Torvane.UI;

namespace Torvane.Pax.Pets;

/// <summary>Menu of the rescue bay. Shows where the van is and the running rescue, and has a button that leads to the strays.</summary>
public sealed class RescueMenu : BaseRoomMenu
{
    private Arrangement _ready = null!, _sent = null!;
    private Label _whereabouts = null!;
    private Portrait _animal = null!;
    private RescueWaitWidget _wait = null!;

    [Inject] private readonly RescueMenuController _controller = null!;
    [Inject] private readonly RescueUIAdapter _rescue = null!;
    [Inject] private readonly PetsUIAdapter _pets = null!;

    public override void Refresh()
    {
        base.Refresh();
        var pet = _rescue.IsBeingRescued(_rescue.CurrentRescue) ? _rescue.CurrentRescue : null;
        _ready.Object.ActiveSelf = pet is null;
        _sent.Object.ActiveSelf = pet is not null;
        if (pet is null)
        {
            ShowWhereaboutsOfVan();
            return;
        }
        _animal.Show(_pets.GetPortraitForPet(pet.TemplateId), Rarity.Rare, "");
        _wait.SetData(pet);
    }

    private void ShowWhereaboutsOfVan()
    {
        var isVanFetchingClients = ((RescueZoneController)Room).Van.Model.Traveling;
        var isVanBackWithStray = _rescue.IsRescueActive; // Refresh doesn't call this method while the van fetches him.
        if (isVanFetchingClients) _whereabouts.Localize("UI_EMERGENCY_VAN_AWAY", UIEmergenciesAdapter.Sheet);
        else _whereabouts.Localize(isVanBackWithStray ? "UI_RESCUE_HERE" : "UI_RESCUE_READY");
    }

    protected override IEnumerable<Component> ComposeParts(Layout ui)
    {
        var animal = ui.Portrait("", Rarity.Rare, 66);
        _animal = animal.Object.Get<Portrait>()!;
        _ready = ui.Item(ui.Tile("rescue"), ui.Text("UI_PET_CATEGORY_RESCUE", TextStyle.RowTitle),
            _whereabouts = ui.Label("Whereabouts", TextStyle.Second),
            ui.Button("RescueStraysButton", "UI_RESCUE_STRAYS", _controller.OnSendRescueButtonClicked, Tone.Green).Size(150, 46));
        _sent = ui.Panel(ui.Row(animal, (_wait = ui.Part<RescueWaitWidget>(wait => wait.Prefix = "Van")).Share()).Gap(12));
        return [_ready, _sent];
    }

    protected override void TickInternal(float deltaTime) => _wait.Tick();
}

public sealed class RescueMenuController : BaseRoomMenuController<RescueMenu>, IZoneFolder
{
    [Inject] private readonly PetsMenuController _petsMenu = null!;

    public bool TryShowMenu(PaxZoneController zone)
    {
        if (zone is not RescueZoneController { IsBuilt: true } bay) return false;
        ShowMenu(bay);
        return true;
    }

    internal void OnSendRescueButtonClicked() => _petsMenu.ShowSubMenu(ePetsSubMenuType.RESCUE, instant: true);
}
