using Torvane.UI;

namespace Torvane.Pax.Game.UI;

/// <summary>The interface of the game.</summary>
public sealed class PaxUISystem : UISystem
{
    private QuitPopup _quitPopup = null!;

    public RoomMenu RoomMenu { get; private set; } = null!;

    protected override void OnCreated()
    {
        base.OnCreated();
        AddMainMenu<PaxMainScreen>();
        RoomMenu = AddMenu<RoomMenu>();
        _quitPopup = AddMenu<QuitPopup>();
    }

    protected override void InitializeInternal()
    {
        RoomMenu.Initialize();
        _quitPopup.Initialize();
    }

    protected override void DisposeInternal()
    {
        _mainMenu?.Dispose();
        RoomMenu.Dispose();
        _quitPopup.Dispose();
    }

    protected override void ShowCloseGamePopup() => ShowMenu(_quitPopup);
}
