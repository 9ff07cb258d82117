using Torvane.UI;

namespace Torvane.Pax.GameUi;

/// <summary>The interface of the game.</summary>
public sealed class PaxUISystem : UISystem
{
    private NoteMenu _note = null!;
    private QuitPopup _quitPopup = null!;

    public bool IsMenuOpen => _topMostMenu is not null;

    /// <summary>In place of the one that is shown already, if any.</summary>
    public void ShowNote(string icon, string title, string text)
    {
        _note.Write(icon, title, text);
        if (_note.IsVisible) _note.Popup!.SlideIn();
        else ShowMenu(_note);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        AddMainMenu<PaxMainScreen>();
        _note = AddMenu<NoteMenu>();
        _quitPopup = AddMenu<QuitPopup>();
    }

    protected override void InitializeInternal()
    {
        _note.Initialize();
        _quitPopup.Initialize();
    }

    protected override void DisposeInternal()
    {
        _mainMenu?.Dispose();
        _note.Dispose();
        _quitPopup.Dispose();
    }

    protected override void ShowCloseGamePopup() => ShowMenu(_quitPopup);
}
