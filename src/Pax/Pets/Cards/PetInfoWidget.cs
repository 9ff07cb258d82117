using Pax.Engine;
using Torvane.UI;

namespace Torvane.Pax.Pets;

/// <summary>Portrait of a shelter pet with its happiness level, and with a gavel while the pet has a legal problem.</summary>
public sealed class AnimalPortraitWidget : Component
{
    private static readonly Rarity s_well = new(Color.Hex("#2FA39A"), Color.Hex("#D3F1EC"));
    private static readonly Rarity s_inTrouble = new(Theme.Red, Color.Hex("#FFDCD6"));

    [Inject] private readonly PetsUIAdapter _pets = null!;

    public Portrait Portrait { get; set; } = null!;
    public Label Level { get; set; } = null!;
    public Picture Trouble { get; set; } = null!;

    public static AnimalPortraitWidget Make(Layout ui, float size)
    {
        var portrait = ui.Portrait("", s_well, size);
        var level = ui.Label("Level", TextStyle.Timer with { Size = 12 });
        var pill = ui.Row(level).Pad(7, 0, 7, 0).Size(40, 20);
        pill.Align = Points.Middle;
        pill.Object.Dress("counter", catchesPointer: false).Shade = null;
        var gavel = ui.Icon("icon_requirement_heal", size * 0.42f).At(System.Numerics.Vector2.One, Points.Middle, -6, -6);
        Layout.Put(portrait, pill.At(Points.Foot, Points.Middle, 0, 3), gavel);
        return portrait.Object.Add<AnimalPortraitWidget>(widget =>
        {
            widget.Portrait = portrait.Object.Get<Portrait>()!;
            widget.Level = level;
            widget.Trouble = gavel;
        });
    }

    public void SetData(ShelterPetController? pet)
    {
        if (pet is not { PetModel: var model }) return;
        Portrait.Show(_pets.GetPortraitForPet(model.TemplateId), model.IsSick ? s_inTrouble : s_well, "");
        Level.Text = $"<sprite name=heart> {model.Level}";
        Trouble.Object.ActiveSelf = model.IsSick;
    }
}

/// <summary>
/// Row of icons for what a shelter pet still needs, one for each portion, such as a meal. For a pet with a legal problem, shows only a
/// gavel.
/// </summary>
public sealed class PetRequirementsWidget : Component
{
    private readonly List<string> _needs = [];
    private Repeated<Picture>? _icons;

    [Inject] private readonly PetsUIAdapter _pets = null!;

    public static PetRequirementsWidget Make(Layout ui)
    {
        var row = ui.Row().Gap(2).High(24);
        row.Object.Name = nameof(PetRequirementsWidget);
        return row.Object.Add<PetRequirementsWidget>();
    }

    public void RefreshIcons(ShelterPetController pet)
    {
        _needs.Clear();
        if (pet.PetModel.IsSick) _needs.Add("heal");
        else if (!pet.IsAtMaxLevel)
            foreach (var (need, amount) in pet.PetModel.RequirementsModel.PendingRequirements)
                for (var i = 0; i < amount; i++) _needs.Add(need.ToString());
        _icons ??= new Repeated<Picture>(this, (ui, _) => ui.Icon("", 24));
        _icons.Show(_needs, (icon, need) => icon.Image = _pets.GetSpriteForRequirement(need));
    }
}

/// <summary>Card for one shelter pet in a list, with its portrait, name, tags and needs. The player can click it.</summary>
public sealed class PetInfoWidget : ChoiceCard
{
    private AnimalPortraitWidget _portrait = null!;
    private Label _name = null!;
    private PetRequirementsWidget _needs = null!;
    private PetTagsWidget _tags = null!;

    public ShelterPetController? Pet { get; private set; }

    public static PetInfoWidget Make(Layout ui, string name, Action<ShelterPetController> onClick)
    {
        PetInfoWidget card = null!;
        var portrait = AnimalPortraitWidget.Make(ui, 66);
        var tags = PetTagsWidget.Make(ui);
        var petName = ui.Label("PetName", TextStyle.RowTitle);
        var needs = PetRequirementsWidget.Make(ui);
        petName.Wraps = false;
        card = ui.Choice<PetInfoWidget>(name, () => onClick(card.Pet!),
            ui.Row(portrait, ui.Column(ui.Row(petName.Share(), needs), tags).Gap(4).Share()).Gap(12).Pad(4, 8, 4, 4));
        card._portrait = portrait;
        card._name = petName;
        card._needs = needs;
        card._tags = tags;
        return card;
    }

    public void SetData(ShelterPetController pet)
    {
        Pet = pet;
        Refresh();
    }

    public void Refresh()
    {
        if (Pet is not { } pet) return;
        _portrait.SetData(pet);
        _portrait.Trouble.Object.ActiveSelf = false; // The gavel is among the pet's needs here.
        _name.Text = pet.PetModel.Name;
        _needs.RefreshIcons(pet);
        _tags.RefreshTags(pet.PetModel.Tags);
    }
}
