using Torvane.Core;

namespace torvane.gameeditor;

/// <summary>Page of the developers' overlay for trying out its controls.</summary>
public sealed class TestUIGameEditorMenu(Kernel kernel) : IGameEditorMenu
{
    private static readonly string[] _values = ["Value1", "Value2", "Value3"];
    private bool _test1, _test5Open, _test6Open, _collapsibleOpen;
    private int _test2, _test5;
    private float _test3;
    private string _test4 = "", _test6 = _values[0];

    public string name => "TestUI";
    public bool showInMenuBar => true;

    public void Enable() => _test5Open = _test6Open = _collapsibleOpen = false;
    public void Disable() { }

    public void DrawEditor(GameEditorUI ui)
    {
        ui.Box("Current SceneController");
        ui.Label(kernel.currentScene?.sceneControllerName ?? "");
        ui.Box("Test Settings");
        ui.StartScrollView();
        if (ui.Button("TestUI2")) ui.Editor.PushMenu("TestUI2");
        ui.StartBox();
        _test1 = ui.Toggle("Toggle", _test1);
        ui.SeparatorThin();
        _test2 = ui.IntField("IntField", _test2);
        ui.SeparatorMedium();
        _test3 = ui.FloatField("FloatField", _test3);
        ui.SeparatorWide();
        _test4 = ui.TextField("TextField", _test4);
        ui.End();
        _collapsibleOpen = ui.StartCollapse("Collapsible", _collapsibleOpen);
        if (_collapsibleOpen)
        {
            _test5 = ui.ListPicker("ListPickerInt", _test5, _values, ref _test5Open);
            _test6 = ui.ListPicker("ListPickerStr", _test6, _values, ref _test6Open);
        }
        ui.EndCollapse();
        ui.End();
    }

    public void DrawGizmos() { }
}

public sealed class TestUIGameEditorMenu2 : IGameEditorMenu
{
    private string _test1 = "";

    public string name => "TestUI2";
    public bool showInMenuBar => false;

    public void Enable() { }
    public void Disable() { }

    public void DrawEditor(GameEditorUI ui)
    {
        ui.Box("Test Settings 2");
        ui.StartScrollView();
        _test1 = ui.TextField("IntField", _test1);
        ui.BackButton();
        ui.End();
    }

    public void DrawGizmos() { }
}
