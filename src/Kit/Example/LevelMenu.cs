using Pax.Engine;
using Torvane.UI;

namespace Torvane.Kit.Example;

/// <summary>A thousand levels to scroll through. Each opens the same scene.</summary>
public sealed class LevelMenu : Menu
{
    private const int LevelScene = 2;

    private readonly List<string> _dataList = [.. Enumerable.Range(0, 1000).Select(level => $"Level {level}")];

    [Inject] private readonly Core.Kernel _kernel = null!;

    public RecyclingList Scroller { get; private set; } = null!;

    protected override void Compose(Layout ui) => ExampleParts.Popup(ui, "Levels", "star",
        Scroller = RecyclingList.Make(ui, "Levels", 100, MakeCell, (cell, row) => cell.Text.Text = _dataList[row]).High(620));

    protected override void InitializeInternal() => Scroller.ReloadData(_dataList.Count);

    private LevelCellView MakeCell(Layout ui)
    {
        var text = ui.Label("Text", TextStyle.Button);
        return ui.Button<ButtonBase>("Level", () => _kernel.EnterScene(LevelScene), Tone.Blue, text).Object
            .Add<LevelCellView>(cell => cell.Text = text);
    }

    private sealed class LevelCellView : Component
    {
        public Label Text { get; set; } = null!;
    }
}
