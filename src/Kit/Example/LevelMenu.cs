using Pax.Engine;
using Torvane.Online;
using Torvane.UI;

namespace Torvane.Kit.Example;

/// <summary>Menu with a list of a thousand levels. All of them open the same scene, and the server stores which one was opened last.</summary>
public sealed class LevelMenu : Menu
{
    private const int LevelScene = 2;

    private readonly List<string> _dataList = [.. Enumerable.Range(0, 1000).Select(level => $"Level {level}")];

    [Inject] private readonly Core.Kernel _kernel = null!;
    [Inject] private readonly CallFactory _calls = null!;

    public RecyclingList Scroller { get; private set; } = null!;

    protected override void Compose(Layout ui) => ExampleParts.Popup(ui, "Levels", "star",
        Scroller = RecyclingList.Make(ui, "Levels", rowHeight: 100, MakeCell, (cell, row) =>
        {
            cell.Row = row;
            cell.Text.Text = _dataList[row];
        }).High(620));

    protected override void InitializeInternal() => Scroller.ReloadData(_dataList.Count);

    private LevelCellView MakeCell(Layout ui)
    {
        LevelCellView cell = null!;
        var text = ui.Label("Text", TextStyle.Button);
        var button = ui.Button<ButtonBase>("Level", () => SaveProgressAndEnter(cell.Row), Tone.Blue, text);
        cell = button.Object.Add<LevelCellView>(made => made.Text = text);
        return cell;
    }

    private void SaveProgressAndEnter(int level)
    {
        var call = _calls.Create<CallProgressSet>();
        call.chapter = "LEVELS";
        call.currentLevel = level;
        call.Call();
        _kernel.EnterScene(LevelScene);
    }

    private sealed class LevelCellView : Component
    {
        public Label Text { get; set; } = null!;
        public int Row { get; set; }
    }
}
