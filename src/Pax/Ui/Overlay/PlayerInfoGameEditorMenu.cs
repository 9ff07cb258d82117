using Pax.Engine;
using Torvane.Core;
using Torvane.Kernel;
using Torvane.Online;

namespace torvane.gameeditor;

/// <summary>What the account holds. It also begins a new one, or enters any other.</summary>
public sealed class PlayerInfoGameEditorMenu(
    IGameStaticModel gameStaticModel, UserModel player, CallUserController users, IMessageBusGlobalSubscriber messageBus, World world)
    : IGameEditorMenu
{
    private bool _collapsibleOpen;
    private string _newLocalUserId = "";

    public string name => "Player";
    public bool showInMenuBar => true;

    public void Enable() => _newLocalUserId = gameStaticModel.LocalUserId;
    public void Disable() { }

    public void DrawEditor(GameEditorUI ui)
    {
        ui.StartScrollView();
        ui.StartRow();
        if (ui.Button("Register")) BeginAs("");
        if (ui.Button("Relogin")) BeginAs(_newLocalUserId);
        ui.End();
        _newLocalUserId = ui.TextField("LocalUserId", _newLocalUserId);
        ui.Label("ID: " + player.id_user);
        _collapsibleOpen = ui.StartCollapse("Resources", _collapsibleOpen);
        if (_collapsibleOpen)
            foreach (var id in gameStaticModel.Resources)
                ui.Label($"{id} {(player.resources.TryGetValue(id, out var amount) ? amount.Value : 0)}");
        ui.EndCollapse();
        ui.End();
    }

    public void DrawGizmos() { }

    /// <summary>The game starts anew, and whoever has no id is registered.</summary>
    private void BeginAs(string id)
    {
        var before = player.id_user;
        gameStaticModel.LocalUserId = id;
        users.BeginsAnew = id == "";
        messageBus.SubscribeToGlobalBus<EventUserLoaded>(ChangePractice);
        messageBus.Notify(new SyncErrorEvent(0));

        void ChangePractice(EventUserLoaded _)
        {
            messageBus.UnSubscribeFromGlobalBus<EventUserLoaded>(ChangePractice);
            if (player.id_user != before) ChangeSave(before, player.id_user);
        }
    }

    /// <summary>Each player has a practice of his own, and finds it again. The next load reads it.</summary>
    private void ChangeSave(string before, string now)
    {
        var files = world.Files;
        var save = SaveSettings.Read(world).localSaveFilePath;
        if (files.Read(save) is { } left) files.Write($"{save}.{before}", left);
        files.Delete(save);
        files.Delete($"{save}.bak");
        if (files.Read($"{save}.{now}") is { } kept) files.Write(save, kept);
    }
}
