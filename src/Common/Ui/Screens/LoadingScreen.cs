using Pax.Engine;
using Torvane.Core;

namespace Torvane.UI;

/// <summary>Covers the window while the game changes from one scene to another. The kernel waits until the screen is fully visible.</summary>
public class LoadingScreen : Menu, ILoadingScreen
{
    protected ProgressBar _progressBar = null!;
    protected Label _logo = null!;

    /// <summary>The kernel that loads the scene. Null if the screen is shown on its own, as in the gallery.</summary>
    [Inject(Optional = true)] public Core.Kernel? Kernel { get; set; }

    /// <summary>How much has been loaded, from 0 to 1.</summary>
    public float Progress { get => _progressBar.Value; set => _progressBar.Value = value; }

    public void AddProgress(float progressDelta) => Progress += progressDelta;

    void ILoadingScreen.Show() => Show();
    void ILoadingScreen.Hide() => Hide();

    protected override void Compose(Layout ui) => ui.Curtain(
        _logo = ui.Text("UI_GAME_NAME", TextStyle.Logo),
        ui.Row(ui.Icon("dog", 96), ui.Icon("cat", 96)).Gap(24),
        ui.Text("UI_LOADING", TextStyle.Title with { Color = Theme.White, Outline = 2, Align = TextAlign.Center }),
        _progressBar = ui.Progress("ProgressBar", "gold").Size(360, 24));

    protected override Sequence ShowInternal() => World.Tweens.Sequence(Object).Append(ShowInstantlyInternal);
    protected override Sequence HideInternal() => World.Tweens.Sequence(Object).Append(HideInstantlyInternal);
    protected override void PreShow() => Progress = 0;
    protected override void PostShow() => Kernel?.MarksLoadingScreenAsShown();
}
