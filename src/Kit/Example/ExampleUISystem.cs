using Pax.Engine;
using Torvane.Core;
using Torvane.Core.Game.Base.Systems;
using Torvane.Core.Game.Base.Warehouses;
using Torvane.Online;
using Torvane.Pax.Game.City;
using Torvane.UI;

namespace Torvane.Kit.Example;

/// <summary>The menus of the example. The key 1 brings the navigation back.</summary>
public sealed class ExampleUISystem : UISystem
{
    [Inject] private readonly ChestSystem _chests = null!;
    [Inject] private readonly IWarehouse<ChestModel> _chestWarehouse = null!;
    [Inject] private readonly BuildingSystem _buildingSystem = null!;

    public ExampleNavigationMenu NavigationMenu { get; private set; } = null!;
    public ExampleGachaMenu GachaMenu { get; private set; } = null!;
    public ExampleSalesMenu SalesMenu { get; private set; } = null!;
    public CityBuildingMenu CityBuildingMenu { get; private set; } = null!;
    public LevelMenu LevelMenu { get; private set; } = null!;
    public InventoryMenu InventoryMenu { get; private set; } = null!;

    public Func<ExampleUISystem, Menu>? FirstMenu { get; set; }

    public void ShowNavigationMenu() => ShowMenu(NavigationMenu);
    public void ShowSalesMenu() => ShowMenu(SalesMenu);

    /// <summary>With what is in the player's next chest, if he can pay for the rest of its time.</summary>
    public void ShowGachaMenu()
    {
        ShowMenu(GachaMenu);
        _buildingSystem.Update();
        if (_chestWarehouse.FirstOrDefault() is { data: { isOpening: false } chest })
            _chests.OpenInstantly(chest.id, chest.id, GachaMenu.AssociatePrizes, null);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        AddMainMenu<ExampleMainMenu>();
        NavigationMenu = AddMenu<ExampleNavigationMenu>();
        GachaMenu = AddMenu<ExampleGachaMenu>();
        SalesMenu = AddMenu<ExampleSalesMenu>();
        CityBuildingMenu = AddMenu<CityBuildingMenu>();
        LevelMenu = AddMenu<LevelMenu>();
        InventoryMenu = AddMenu<InventoryMenu>();
    }

    protected override void InitializeInternal() => World.Loop.Post(() =>
    {
        ShowMainMenu();
        ShowMenu(FirstMenu?.Invoke(this) ?? NavigationMenu);
    });

    protected override void TickInternal(float deltaTime)
    {
        if (World.Input.WasPressed(Key.One)) ShowNavigationMenu();
    }
}

public sealed class ExampleNavigationMenu : Menu
{
    private ExampleUISystem Screens => Object.GetAbove<ExampleUISystem>()!;

    protected override void Compose(Layout ui) => ExampleParts.Popup(ui, "Example", "map", ui.Cards(
        ExampleParts.Button(ui, "GachaButton", "Open a chest", () => Screens.ShowGachaMenu()),
        ExampleParts.Button(ui, "SalesButton", "Sales", () => Screens.ShowSalesMenu(), Tone.Green)));
}

/// <summary>Always there, behind the others.</summary>
public sealed class ExampleMainMenu : Menu
{
    private const float ANIMATIONS_DURATION = 0.2f;

    [Inject] private readonly VideoAdSystem _videoAdSystem = null!;
    [Inject] private readonly UserModel _user = null!;

    private float Y => Object.Area!.AnchoredPosition.Y;

    protected override void Compose(Layout ui)
    {
        var (photo, id) = (ui.Icon("paw", 220), ui.Label("PlayerId", TextStyle.Caption).Wide(300));
        var figure = photo.Object.AddChild("Figure").Add<FigurePicture>(picture => picture.Body = Pets.Of(PetKind.Dog, 0)).Fill();
        var camera = photo.Object.Add<SnapshotCamera>(made => made.Picture = figure);
        var copier = id.Object.Add<CopyToClipboard>(made => made.TextLabel = id);
        id.Text = _user.id_user;
        ui.Curtain(
            ui.Label("Hint", TextStyle.Title with { Align = TextAlign.Center }, "Press 1 for the menu").Wide(400), photo,
            ExampleParts.Button(ui, "SnapshotButton", "Photo", camera.TakeSnapshot),
            ExampleParts.Button(ui, "VideoAdsButton", "Film", () => _videoAdSystem.ShowVideo("MAIN_MENU", _ => { })),
            ExampleParts.Button(ui, "CopyButton", "Copy my id", copier.Copy), id);
    }

    protected override Sequence ShowInternal() => _canvasGroup.AppearVertical(Y + 100, Y, ANIMATIONS_DURATION);
    protected override Sequence HideInternal() => _canvasGroup.DisappearVertical(0, 100, ANIMATIONS_DURATION);
}
