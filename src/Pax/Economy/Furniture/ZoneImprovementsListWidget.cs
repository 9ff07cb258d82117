using System.Collections;
using Pax.Engine;
using Torvane.UI;

namespace Torvane.Pax.Economy;

public static class ImprovementLayout
{
    /// <summary>The furniture of a room: all pieces side by side, and below them the chosen one with its price.</summary>
    /// <param name="onChosen">Another piece is looked at.</param>
    public static ZoneImprovementsListWidget Improvements(this Layout ui, Action? onChosen = null)
    {
        var pieces = ui.Row().Gap(Theme.CardGap);
        var chosen = ui.Panel().Pad(12, 13, 12, 9).Share().Steady();
        pieces.Align = Points.Middle;
        return ui.Column(pieces, chosen).Gap(Theme.CardGap).Share().Object.Add<ZoneImprovementsListWidget>(list =>
        {
            list.Pieces = pieces;
            list.Chosen = chosen.Object.Add<SelectedImprovementWidget>(piece => piece.OnBought = list.ShowBought);
            list.OnChosen = onChosen;
        });
    }
}

public sealed class ZoneImprovementsListWidget : Component
{
    private const float LookSeconds = 0.5f;

    /// <summary>How long the room shows what was bought, before it shows what could come next.</summary>
    private const float BoughtSeconds = 2;

    /// <summary>Of a piece, and of all of them where their folder is docked.</summary>
    private const float PieceSize = 62, RowWidth = Theme.DockWidth - 26;

    private Repeated<ZoneImprovementWidget> _widgets = null!;
    private IReadOnlyList<UIImprovementModel> _models = [];
    private BaseRoomController? _room;
    private string _element = "";
    private (string Element, int Level) _highlighted;
    private Routine? _showsBought;

    [Inject] private readonly UIImprovementsAdapter _adapter = null!;
    [Inject] private readonly ZoneCamera _camera = null!;

    public Arrangement Pieces { get; set; } = null!;
    public SelectedImprovementWidget Chosen { get; set; } = null!;
    public Action? OnChosen { get; set; }

    /// <summary>The chosen one; empty for none.</summary>
    public string Element => _element;

    /// <summary>The first piece that can be raised is chosen.</summary>
    public void SetData(BaseRoomController room)
    {
        if (_room != room) Leave();
        _showsBought?.Stop();
        _room = room;
        _element = "";
        _highlighted = default;
        Refresh();
        Pieces.AppearInTurn();
    }

    public void Refresh()
    {
        if (_room is null) return;
        _models = _adapter.GetUIImprovementModels(_room);
        var chosen = Find(_element) ?? _models.FirstOrDefault(model => model.CanGrow) ?? _models.FirstOrDefault();
        Object.ActiveSelf = chosen is not null;
        if (chosen is null) return;
        _element = chosen.Element;
        var width = Math.Min(PieceSize, (RowWidth + Theme.CardGap) / _models.Count - Theme.CardGap);
        _widgets.Show(_models, (widget, model) => widget.Wide(width).SetData(_room, model, isChosen: model == chosen));
        Chosen.SetData(_room, chosen);
        // A new level changes what stands out: what was bought is there, and the next one may be had.
        if (_showsBought is { IsRunning: true } || _highlighted == (_element, chosen.Level)) return;
        _highlighted = (_element, chosen.Level);
        _room.RoomElements.UpdateImprovementViewHighlights(_element, chosen.Current);
    }

    /// <summary>Nothing stands out in the room any more.</summary>
    public void Leave()
    {
        _room?.RoomElements.UpdateImprovementViewHighlights("", null);
        _room = null;
    }

    protected override void OnCreated() => _widgets = new(Pieces, (ui, place) =>
    {
        var icon = ui.Icon("", 34);
        var level = ui.Label("Level", TextStyle.Caption);
        var name = $"ZoneImprovementWidget_{place}";
        var widget = ui.Choice<ZoneImprovementWidget>(name, () => OnPressed(place), icon, level).Size(PieceSize, PieceSize);
        (widget.Icon, widget.Level, widget.Mark) = (icon, level, ui.UpArrow(widget, 24));
        return widget;
    });

    private void OnPressed(int place) => Choose(_models[place].Element);

    /// <summary>The chosen piece stands out in the room, and the camera goes there.</summary>
    public void Choose(string element)
    {
        if (_room is null) return;
        _element = element;
        _showsBought?.Stop();
        LookAtChosen();
        Refresh();
        OnChosen?.Invoke();
    }

    private void LookAtChosen(bool isBought = false)
    {
        if (_room is not null && Find(_element) is { } model
            && _room.RoomElements.TryGetImprovementWorldPoint(_element, model.Current, out var point, out var zoom, isBought))
            _camera.LookAt(point, zoom, LookSeconds);
    }

    /// <param name="isNew">The room has its first one of this piece, or one more of them.</param>
    internal void ShowBought(bool isNew)
    {
        _showsBought?.Stop();
        _showsBought = StartRoutine(Show());
        if (isNew) LookAtChosen(isBought: true);

        IEnumerator Show()
        {
            _highlighted = default;
            _room?.RoomElements.UpdateImprovementViewHighlights("", null);
            yield return Wait.Seconds(BoughtSeconds);
            _showsBought = null;
            Refresh();
        }
    }

    private UIImprovementModel? Find(string element) => _models.FirstOrDefault(model => model.Element == element);
}

/// <summary>One piece: its picture, its level, and an arrow once it can be paid.</summary>
public sealed class ZoneImprovementWidget : ChoiceCard
{
    [Inject] private readonly UIImprovementsAdapter _adapter = null!;

    public Picture Icon { get; set; } = null!;
    public Label Level { get; set; } = null!;
    public Picture Mark { get; set; } = null!;

    public void SetData(BaseRoomController room, UIImprovementModel model, bool isChosen)
    {
        var isBlocked = model.IsLocked || _adapter.GetSolveText(room, model) != "";
        (IsChosen, Icon.Image, Icon.Color) = (isChosen, model.Row.iconName, isBlocked ? Color.White.Fade(0.45f) : Color.White);
        Level.Text = isBlocked ? "<sprite name=locked>" : $"{model.Level}/{model.MaxLevel}";
        Mark.Object.ActiveSelf = !isBlocked && model.CanGrow && _adapter.CanAffordPrice(_adapter.GetPrice(room, model));
    }
}

/// <summary>The chosen piece: what it does, how good it is, and what stands between the player and a better one.</summary>
public sealed class SelectedImprovementWidget : Component
{
    private BaseRoomController? _room;
    private UIImprovementModel? _model;
    private Picture _icon = null!;
    private Label _title = null!, _description = null!, _condition = null!;
    private ProgressBar _level = null!;
    private BuyButtonRepeatable _buyButton = null!;
    private SolvableButton _solveButton = null!;
    private Arrangement _offer = null!;

    [Inject] private readonly UIImprovementsAdapter _adapter = null!;
    [Inject] private readonly ISolveService _solveService = null!;

    /// <summary>Told whether something stands there that wasn't there before.</summary>
    public Action<bool>? OnBought { get; set; }

    public void SetData(BaseRoomController room, UIImprovementModel model)
    {
        _room = room;
        _model = model;
        _offer.Object.Name = $"Offer_{room.model.id}"; // Each room has such a button: guides mean one of them.
        var texts = World.Texts;
        var solve = _adapter.GetSolveText(room, model);
        _icon.Image = model.Row.iconName;
        _title.Text = texts.Get($"{model.Row.localizationKey}_NAME", "IMPROVEMENTS");
        // A piece may have words of its own. Otherwise it says what its figure does, like others of its kind.
        var own = $"{model.Row.localizationKey}_DESC";
        var lost = solve == "" ? _adapter.GetLostPrize(room, model) : "";
        _description.Text = lost != "" ? lost
            : texts.Get(texts.Has(own, "IMPROVEMENTS") ? own : $"{model.Row.descriptionKey}_DESC", "IMPROVEMENTS");
        if (lost != "") _buyButton.LetGo();
        _level.Object.ActiveSelf = !model.IsLocked;
        _level.Value = model.MaxLevel == 0 ? 0 : (float)model.Level / model.MaxLevel;
        _level.Label.Text = $"{model.Level}/{model.MaxLevel}";
        _condition.Text = model.IsLocked ? string.Format(texts.Get("UI_IMPROVEMENT_LOCKED_LEVEL"), model.RequiredZoneLevel)
            : solve != "" ? solve : model.CanGrow ? "" : texts.Get("UI_MAX");
        _condition.Object.ActiveSelf = _condition.Text != "";
        _solveButton.Object.ActiveSelf = solve != "";
        _buyButton.Object.ActiveSelf = _condition.Text == "";
        _buyButton.SetPrice(_adapter.GetPrice(room, model));
    }

    protected override void OnCreated()
    {
        var ui = new Layout(Object);
        var tile = ui.Tile("");
        _icon = tile.Object.Children[0].Get<Picture>()!;
        _title = ui.Label("Title", TextStyle.RowTitle);
        _description = ui.Label("Description", TextStyle.Second).TwoLines();
        _level = ui.Progress("ImprovementLevel", "blue").High(18);
        _condition = ui.Label("Condition", TextStyle.Second with { Size = 13, Align = TextAlign.Center });
        _buyButton = ui.Price<BuyButtonRepeatable>("ImprovementBuyButton", Buy);
        _solveButton = ui.Button<SolvableButton>(
            "ImprovementSolveButton", Solve, Tone.Blue, ui.Text("UI_SHOW_ME", TextStyle.Button)).Size(104, 46);
        ui.Row(tile, ui.Column(ui.Column(_title, _description).Gap(3), _level).Gap(8).Share(),
            _offer = ui.Column(_condition, _solveButton, _buyButton).Gap(3).Wide(110));
    }

    private void Buy()
    {
        if (_room is null || _model is null) return;
        var isNew = _model.Level == 0 || PaxZoneElementsSubController.ComesInNumbers(_model.Element);
        if (_adapter.ImprovementLevelUp(_room, _model.Row.id)) OnBought?.Invoke(isNew);
    }

    private void Solve()
    {
        if (_model is not null) _solveService.FocusOnImprovementDependency(_model.Row.id);
    }
}
