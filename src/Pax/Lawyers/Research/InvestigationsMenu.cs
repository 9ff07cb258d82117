using Pax.Engine;
using Torvane.Core.Audio;
using Torvane.Pax.Game.Audio;
using Torvane.UI;

namespace Torvane.Pax.Lawyers;

/// <summary>The research menu: busy and free detectives, all research that the player can see, and details of the chosen one.</summary>
public sealed class InvestigationsMenu : PaxMenu
{
    private const float ScrollSeconds = 0.5f, NewsWidth = 182, NewsHeight = 30;

    private ScrollView _tree = null!;
    private Repeated<InvestigationsGroupWidget> _groups = null!;
    private Repeated<InvestigationSquareWidget> _runningTiles = null!;
    private Repeated<Picture> _freeDetectives = null!;
    private Arrangement _bar = null!, _runningRow = null!, _coming = null!;
    private Label _comingTitle = null!;
    private Repeated<Arrangement> _comingNames = null!;
    private ButtonBase _buyButton = null!;
    private SelectedInvestigationWidget _panel = null!;
    private InvestigationController? _selected;

    [Inject] private readonly InvestigationSystem _investigations = null!;
    [Inject] private readonly PaxUISystem _ui = null!;

    public override HeaderTabs Tabs => HeaderTabs.All;
    public override void OnCurrencyRefresh() => Refresh();
    public override bool Shows(object thing) => thing is InvestigationController;

    /// <summary>Chooses this research, as a click on its tile does, and scrolls to it.</summary>
    public void SelectWidget(InvestigationController investigation)
    {
        Select(investigation);
        for (var group = 0; group < _groups.Count; group++)
            if (_groups[group].Find(investigation) is { } tile) _tree.SmoothScrollToCenter(tile.Object.Area!, ScrollSeconds);
    }

    private void Select(InvestigationController investigation)
    {
        _selected = investigation;
        Refresh();
    }

    public override void Refresh()
    {
        var shown = _investigations.Investigations.Where(_investigations.IsShown).ToList();
        _selected ??= shown.FirstOrDefault();

        _groups.Show([.. shown.GroupBy(investigation => investigation.row.subtype)],
            (group, investigations) => group.SetData(investigations.Key, [.. investigations], _selected));
        _runningTiles.Show(
            [.. shown.Where(investigation => investigation.InProgress).OrderBy(investigation => investigation.StartTimestamp)],
            (tile, investigation) => tile.SetData(investigation, investigation == _selected));
        _freeDetectives.Show(Math.Max(0, _investigations.Investigators - _runningTiles.Count));
        _runningRow.Object.ActiveSelf = _runningTiles.Count > 0;
        _buyButton.Object.ActiveSelf = !_investigations.HasMaxInvestigators;
        _bar.Object.ActiveSelf = _runningTiles.Count + _freeDetectives.Count > 0 || _buyButton.Object.ActiveSelf;
        _panel.SetData(_selected);
        ShowResearchOfNextReputation();
    }

    private void ShowResearchOfNextReputation()
    {
        var coming = _investigations.FindShownAtNextReputation();
        _coming.Object.ActiveSelf = coming.Count > 0;
        if (coming.Count == 0) return;
        _comingTitle.Text = string.Format(World.Texts.Get("UI_DEPENDENCY_INVESTIGATION_REP_SHORT"), coming[0].RequiredReputation);
        _comingNames.Show(coming, (line, investigation) =>
        {
            line.Object.FindBelow("Icon")!.Get<Picture>()!.Image = investigation.row.iconName;
            line.Object.FindBelow("Name")!.Get<Label>()!.Text = investigation.GetName(World.Texts);
        });
    }

    protected override void Compose(Layout ui)
    {
        _runningRow = ui.Row().Gap(Theme.CardGap);
        var freeRow = ui.Row().Gap(Theme.CardGap);
        _buyButton = ui.Button<ButtonBase>(
            "BuyInvestigatorButton", () => _ui.Open("InvestigatorsTab"), Tone.Green, ui.Icon("plus", 24)).Size(56, 56);
        var groupLines = ui.Lines().Gap(Theme.CardGap);
        var names = ui.Grid(NewsWidth, NewsHeight);
        names.Align = System.Numerics.Vector2.UnitY;
        _coming = ui.Panel(_comingTitle = ui.Label("ComingTitle", TextStyle.RowTitle), names);
        var popup = ui.Popup(PopupPlace.Middle, "UI_RESEARCH_TITLE", "investigator",
            ui.FolderPaws(), _bar = ui.Row(_runningRow, freeRow, _buyButton).Gap(Theme.CardGap), _tree = ui.List("Tree", groupLines, _coming),
            _panel = ui.Part<SelectedInvestigationWidget>());
        popup.CountersHeight = Theme.TwoLinesOfCounters;
        _runningTiles = new(_runningRow, (layout, index) =>
            InvestigationSquareWidget.Make(layout, $"RunningInvestigation_{index}", SelectWidget));
        _freeDetectives = new(freeRow, static (layout, index) =>
        {
            var detective = Layout.Put(
                layout.Picture("card-frame", InvestigationSquareWidget.Width, InvestigationSquareWidget.Height),
                layout.Icon("investigator", 48).At(Points.Middle, Points.Middle, 0, 10),
                layout.Text("UI_INVESTIGATOR_FREE", TextStyle.CardTitle).Size(86, 20).At(Points.Foot, Points.Foot, 0, 8));
            detective.Object.Name = $"FreeInvestigator_{index}";
            return detective;
        });
        _comingNames = new(names, (layout, _) => layout.Row(layout.Icon("", 28), layout.Label("Name", TextStyle.Second).Share()).Gap(8));
        _groups = new(groupLines, (layout, _) => layout.Part<InvestigationsGroupWidget>(group => group.OnSelected = Select));
    }

    protected override void PreShow()
    {
        Refresh();
        _tree.Position = System.Numerics.Vector2.One;
    }

    protected override void PostHide()
    {
        _selected = null;
        _panel.SetData(null);
    }
}

public sealed class InvestigationsMenuController(ISoundService sounds) : MenuController<InvestigationsMenu>, IInvestigationsMenu
{
    [Inject] private readonly InvestigationSystem _investigations = null!;

    public Menu Menu => menu;

    public void SelectInvestigation(string investigationId)
    {
        if (_investigations.Find(investigationId) is { } investigation) menu.SelectWidget(investigation);
    }

    public bool IsVaultTooSmall(string investigationId) =>
        _investigations.Find(investigationId) is { } investigation && !_investigations.IsVaultCapacityEnough(investigation);

    public void OnInvestigationFinished()
    {
        if (menu.IsVisible) sounds.PlaySound(PaxSounds.INVESTIGATION_UNLOCK);
    }
}

/// <summary>Tiles of the research with the same subtype, below the title of that group.</summary>
public sealed class InvestigationsGroupWidget : Component
{
    /// <summary>Free width at the right of the title, so that it keeps a distance from the title of the next group.</summary>
    private const float TitleGap = 8;

    private Label _title = null!;
    private Repeated<InvestigationSquareWidget> _tiles = null!;

    public Action<InvestigationController> OnSelected { get; set; } = null!;

    public void SetData(string subtype, IReadOnlyList<InvestigationController> investigations, InvestigationController? selected)
    {
        _title.Text = World.Texts.Get($"UI_INVESTIGATION_GROUP_{subtype.ToUpperInvariant()}_NAME");
        _tiles.Show(investigations, (tile, investigation) => tile.SetData(investigation, investigation == selected));
        var tiles = investigations.Count * (InvestigationSquareWidget.Width + Theme.CardGap) - Theme.CardGap;
        this.Wide(Math.Max(tiles, _title.SizeWithin(float.MaxValue).X + TitleGap));
    }

    public InvestigationSquareWidget? Find(InvestigationController investigation)
    {
        for (var i = 0; i < _tiles.Count; i++)
            if (_tiles[i].Investigation == investigation) return _tiles[i];
        return null;
    }

    protected override void OnCreated()
    {
        var ui = new Layout(Object);
        _title = ui.Label("Title", TextStyle.RowTitle);
        _title.Wraps = false;
        var tiles = ui.Grid(InvestigationSquareWidget.Width, InvestigationSquareWidget.Height);
        tiles.Align = System.Numerics.Vector2.UnitY;
        _tiles = new(tiles, (layout, index) => InvestigationSquareWidget.Make(layout, $"Investigation_{index}", OnSelected));
    }
}

internal static class InvestigationLayout
{
    /// <summary>Adds a small icon at the foot of the research's icon. It shows for which type of case the research is, and is often empty.</summary>
    public static Picture AddSecondIcon(this Layout ui, Picture icon)
    {
        var second = ui.Icon("", 20);
        Layout.Put(icon, second.At(Points.Middle, Points.Middle, 17, -11));
        return second;
    }
}

/// <summary>Tile of one research: icon, name, level or progress, and an arrow if the player can start the next level.</summary>
public sealed class InvestigationSquareWidget : ChoiceCard, IFrame
{
    internal const float Width = 92, Height = 96; // Five tiles fit into a tall window, with space for the arrow on the last one.

    private Picture _icon = null!, _secondIcon = null!, _startableMark = null!;
    private Label _level = null!, _name = null!;
    private ProgressBar _progress = null!;
    private int? _secondsShown;

    [Inject] private readonly InvestigationSystem _investigations = null!;

    public InvestigationController Investigation { get; private set; } = null!;

    internal static InvestigationSquareWidget Make(Layout ui, string name, Action<InvestigationController> onSelected)
    {
        InvestigationSquareWidget tile = null!;
        var icon = ui.Icon("", 36);
        var level = ui.Label("Level", TextStyle.Caption);
        var progress = ui.Progress("Progress", "blue", height: 12);
        var title = ui.TileName();
        tile = ui.Choice<InvestigationSquareWidget>(
            name, () => onSelected(tile.Investigation), icon, title, ui.Row(level.Share(), progress.Share()).Pad(2, 0, 2, 0)).Size(Width, Height);
        tile.Object.Get<Arrangement>()!.Pad(7, 6, 7, 6);
        level.Wraps = false;
        tile._name = title;
        tile._level = level;
        tile._progress = progress;
        tile._icon = icon;
        tile._secondIcon = ui.AddSecondIcon(icon);
        tile._startableMark = ui.UpArrow(tile, 32);
        return tile;
    }

    public void SetData(InvestigationController investigation, bool isSelected)
    {
        Investigation = investigation;
        IsChosen = isSelected;
        _secondsShown = null;
        var isBlocked = !investigation.InProgress && !_investigations.IsAtMaxCurrentLevel(investigation) && _investigations.IsBlocked(investigation);
        SetColorBackground(isSelected && isBlocked ? Theme.Stuck : Color.White);
        _icon.Image = investigation.row.iconName;
        _name.Text = investigation.GetName(World.Texts);
        _secondIcon.Image = investigation.row.secondaryIconName;
        _icon.Color = _secondIcon.Color = investigation.IsUnlocked || investigation.InProgress ? Color.White : Color.White.Fade(0.55f);
        _level.Object.ActiveSelf = !investigation.InProgress;
        _progress.Object.ActiveSelf = investigation.InProgress;
        _level.Text = GetLevelText(investigation, isBlocked);
        _startableMark.Object.ActiveSelf = _investigations.CanBeInvestigated(investigation);
    }

    private string GetLevelText(InvestigationController investigation, bool isBlocked)
    {
        if (investigation.IsAtMaxLevel) return World.Texts.Get("UI_MAX");
        if (isBlocked && investigation.Level == 0) return "<sprite name=locked>";
        var level = $"{investigation.Level}/{investigation.row.maxLevel}";
        if (isBlocked) return $"{level} <sprite name=locked>";
        var needsMoreReputation = _investigations.IsAtMaxCurrentLevel(investigation);
        return needsMoreReputation ? string.Format(World.Texts.Get("UI_INVESTIGATION_LATER"), level) : level;
    }

    public void OnFrame(float seconds)
    {
        if (!Investigation.InProgress || _secondsShown == (int)Investigation.UnlockTimeLeft) return;
        _secondsShown = (int)Investigation.UnlockTimeLeft;
        _progress.Value = _investigations.GetProgress(Investigation);
    }
}
