using Pax.Engine;
using Torvane.Core;
using Torvane.UI;

namespace Torvane.Kit.Example;

/// <summary>Menu that shows the prizes of a prize draw or a chest: resources and items as icons with their amount, characters as figures.</summary>
public sealed class ExampleGachaMenu : Menu
{
    private readonly List<GachaPrizeView> _prizeViews = [];
    private Arrangement _iconsGrid = null!, _characterPlaceHolder = null!;
    private Label _result = null!;
    private int _lastDraw;

    protected override void Compose(Layout ui) => ExampleParts.Popup(ui, "Prizes", "gift",
        ui.Panel(
            _iconsGrid = ui.Row().High(110), _characterPlaceHolder = ui.Row().High(190), _result = ui.Label("Result", TextStyle.Caption).High(18)));

    /// <summary>
    /// Clears the menu, and returns two callbacks that show the prizes or an error code. They do nothing once another draw has begun.
    /// </summary>
    public (Action<GachaPrizesModel[]> Show, Action<int> Fail) BeginDraw()
    {
        Clear();
        _lastDraw++;
        var thisDraw = _lastDraw;
        return (
            prizes => { if (thisDraw == _lastDraw) AssociatePrizes(prizes); },
            code => { if (thisDraw == _lastDraw) ShowError(code); });
    }

    public void AssociatePrizes(GachaPrizesModel[] prizes)
    {
        foreach (var prize in prizes)
            if (prize.Type is GachaType.RESOURCES or GachaType.ITEMS) AddPrizeView<IconGachaView>(_iconsGrid, prize);
            else if (prize.Type == GachaType.CHARACTERS) AddPrizeView<CharacterGachaView>(_characterPlaceHolder, prize);
    }

    public void ShowError(int code) => _result.Text = $"ERROR: {code}";

    protected override void PostHide() => Clear();

    private void Clear()
    {
        foreach (var view in _prizeViews) view.Object.Destroy();
        _prizeViews.Clear();
        _result.Text = "";
    }

    private void AddPrizeView<T>(Arrangement parent, GachaPrizesModel prize) where T : GachaPrizeView, new()
    {
        var thing = parent.Object.AddChild(prize.json ?? "");
        thing.Add<Area>();
        var view = thing.Add<T>();
        view.Setup(prize);
        _prizeViews.Add(view);
    }
}

public abstract class GachaPrizeView : Component
{
    public abstract void Setup(GachaPrizesModel prize);
}

public sealed class IconGachaView : GachaPrizeView
{
    public override void Setup(GachaPrizesModel prize)
    {
        var ui = new Layout(Object);
        var thing = prize.json ?? "";
        if (ExampleParts.IconOf(thing) is not { } icon)
        {
            World.Log.Error($"Unable to load {thing}Icon from resources");
            return;
        }
        this.Size(100, 100);
        var ground = ui.Tile(icon).Size(64, 64).At(Points.Middle, Points.Middle, 0, 12);
        if (prize.highlight) ground.Color = Theme.Manila;
        ui.Label("Value", TextStyle.CardTitle, $"{prize.value}").Size(90, 22).At(Points.Foot, Points.Foot);
    }
}

public sealed class CharacterGachaView : GachaPrizeView
{
    public override void Setup(GachaPrizesModel prize)
    {
        if (ExampleParts.FigureOf(prize.json ?? "") is not { } body)
        {
            World.Log.Error($"Unable to find {prize.json} in resources");
            return;
        }
        this.Size(180, 180);
        Object.AddChild("Figure").Add<FigurePicture>(figure => figure.Body = body).Fill();
    }
}
