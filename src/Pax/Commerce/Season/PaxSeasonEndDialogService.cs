using Pax.Engine;
using Torvane.UI;

namespace Torvane.Pax.Commerce;

/// <summary>When a season ran out before its last prize was reached, Poppy says a few words: as soon as nothing else is open.</summary>
public sealed class PaxSeasonEndDialogService(World world, IDialogService dialogs)
{
    private readonly Queue<string> _cachedDialogs = [];
    private bool _canDisplayDialogs;

    [Inject] private readonly PaxUISystem _uiSystem = null!;
    [Inject] private readonly ITutorialsSystem _tutorials = null!;
    [Inject] private readonly GenericPopupController _popup = null!;

    public void AddEndDialogToCache(SeasonController season)
    {
        if (season.HasUnlockedLastClue) world.Log.Error("Tried to add the bad end dialog but the season finished successfully!");
        else
        {
            _cachedDialogs.Enqueue(season.Model.StaticModel.loseDialog);
            TryShowEndDialog();
        }
    }

    /// <summary>Once the game has begun.</summary>
    public void EnableEndDialogDisplay()
    {
        _canDisplayDialogs = true;
        TryShowEndDialog();
    }

    public void TryShowEndDialog()
    {
        if (!_canDisplayDialogs || _uiSystem.IsMenuOpen || dialogs.IsVisible || _tutorials.IsAnyTutorialRunning
            || !_cachedDialogs.TryDequeue(out var words)) return;
        _popup.ShowMenu(world.Texts.Get("POPPY", TxtCommandSay.SHEET_DIALOG), world.Texts.Get(words, TxtCommandSay.SHEET_DIALOG),
            world.Texts.Get("UI_ACCEPT"), showIcon: true, iconSprite: "portrait_poppy");
    }
}
