using Torvane.Online;

namespace torvane.gameeditor;

/// <summary>Page of the developers' overlay that tests the connection to the server and lists the latest calls with their results.</summary>
public sealed class CoreServerGameEditorMenu(CallFactory callFactory, ServerCallDebugModel latest) : IGameEditorMenu
{
    private string _echoText = "";

    public string name => "CoreServer";
    public bool showInMenuBar => true;

    public void Enable() => _echoText = "Not sent";
    public void Disable() { }

    public void DrawEditor(GameEditorUI ui)
    {
        ui.StartRow();
        if (ui.Button("Echo")) SendEcho();
        ui.Label(_echoText);
        ui.End();
        ui.StartScrollView();
        foreach (var call in latest.calls) ui.Label(call.Summary);
        ui.End();
    }

    public void DrawGizmos() { }

    private void SendEcho()
    {
        _echoText = "Sent, not replied";
        var call = callFactory.Create<CallEcho>();
        call.voice = "Echo test string";
        call.Call(_ => _echoText = "echo success", _ => _echoText = "echo fail");
    }
}
