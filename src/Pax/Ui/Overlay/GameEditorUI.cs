using System.Globalization;
using Pax.Engine;
using Torvane.UI;

namespace torvane.gameeditor;

/// <summary>
/// The controls of the overlay. A menu asks for them anew in each pass, one after the other; each place in that order keeps its part
/// on the canvas, and uses it again as long as the same kind is asked for. A click counts in the pass that follows it.
/// </summary>
public sealed partial class GameEditorUI
{
    private static readonly Color s_box = Theme.Ink.Fade(0.94f), s_button = Color.Hex("#4A5678"), s_field = Color.Hex("#1B2237");
    private const float Gap = 4;

    private readonly Arrangement _ground;

    /// <summary>The groups that are being filled, and how far each of them is.</summary>
    private readonly List<(SceneObject Group, int Next)> _open = [];
    private bool _isStale;

    public GameEditorUI(GameEditor editor, SceneObject thing, Flow flow)
    {
        Editor = editor;
        thing.Add<Picture>(picture => picture.Color = s_box);
        _ground = Arrange(thing, flow);
    }

    public GameEditor Editor { get; }
    private float RowHeight => 2 * Editor.settings.fontSize;
    public bool IsShown { set => _ground.Object.ActiveSelf = value; }

    /// <summary>
    /// Removes all controls, but only as the next pass begins: a menu may open another one and still go on with its own.
    /// </summary>
    public void Clear() => _isStale = true;

    public void StartPass()
    {
        for (var i = _isStale ? _ground.Object.Children.Count : 0; i > 0; i--) _ground.Object.Children[i - 1].Destroy();
        _isStale = false;
        _open.Clear();
        _open.Add((_ground.Object, 0));
    }

    /// <summary>Closes what a menu left open.</summary>
    public void EndPass()
    {
        while (_open.Count > 0) End();
    }

    public void SeparatorWide() => Separator(16);
    public void SeparatorMedium() => Separator(10);
    public void SeparatorThin() => Separator(6);

    public void Box(string text) => Next<Label>("Title", MakeTitle).Text = text;
    public void Label(string text) => Next<Label>("Label", MakeLabel).Text = text;

    /// <summary>As broad as there is room, unless a width is given.</summary>
    public bool Button(string text, float width = 0, TextAlign align = TextAlign.Center)
    {
        var part = Next<Part>("Button", MakeButton);
        part.Label!.Align = align;
        part.Label.Text = text;
        if (width > 0) part.Wide(width); else Broad(part);
        return part.Take();
    }

    /// <summary>What the player types stands as it is until he is done, however the menu reads it.</summary>
    public string TextField(string label, string? text)
    {
        StartRow();
        Label(label);
        var field = Next<TextField>("TextField", MakeTextField);
        var part = field.Object.Get<Part>()!;
        if (!field.IsEditing && field.Text == part.Said) field.Text = text ?? "";
        End();
        return part.Said = field.Text;
    }

    public int IntField(string label, int value) =>
        int.TryParse(NoInteger().Replace(TextField(label, value.ToString(CultureInfo.InvariantCulture)), ""),
            NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var typed) ? typed : value;

    public float FloatField(string label, float value) =>
        float.TryParse(NoNumber().Replace(TextField(label, value.ToString("#.0######", CultureInfo.InvariantCulture)), ""),
            NumberStyles.AllowDecimalPoint, CultureInfo.InvariantCulture, out var typed) ? typed : value;

    public bool Toggle(string label, bool isOn)
    {
        StartRow();
        Label(label);
        if (Button(isOn ? "On" : "Off", 3 * Editor.settings.toggleSize + 20)) isOn = !isOn;
        End();
        return isOn;
    }

    /// <summary>Its content follows where it answers that it is open, and <see cref="EndCollapse"/> in any case.</summary>
    public bool StartCollapse(string label, bool open)
    {
        StartBox();
        if (Button((open ? "▼ " : "▷ ") + label, align: TextAlign.Left)) open = !open;
        Start("Content", Flow.Column).Padding = new(12, 0, 0, 0);
        return open;
    }

    public void EndCollapse()
    {
        End();
        End();
    }

    public int ListPicker(string label, int current, IReadOnlyList<string> names, ref bool open)
    {
        if (current < 0 || current >= names.Count) current = 0;
        StartBox();
        StartRow();
        Label(label);
        if (Button(names[current])) open = !open;
        End();
        for (var (i, isOpen) = (0, open); isOpen && i < names.Count; i++)
        {
            StartRow();
            Next<Label>("Mark", MakeMark).Text = i == current ? " > " : " - ";
            if (Button(names[i], align: TextAlign.Left))
            {
                current = i;
                open = false;
            }
            End();
        }
        End();
        return current;
    }

    public string ListPicker(string label, string current, IReadOnlyList<string> names, ref bool open)
    {
        var at = 0;
        for (var i = names.Count - 1; i >= 0; i--)
            if (names[i] == current) at = i;
        return names[ListPicker(label, at, names, ref open)];
    }

    public float Slider(string label, float value, float minimum, float maximum)
    {
        StartBox();
        StartRow();
        Label(label);
        Next<Label>("Value", MakeValue).Text = value.ToString("0.000", CultureInfo.InvariantCulture);
        End();
        var slider = Next<Slider>("Slider", MakeSlider);
        End();
        var isMoved = slider.Object.Get<Part>()!.Take();
        if (!isMoved) slider.Value = (value - minimum) / (maximum - minimum);
        slider.Object.Get<Part>()!.Take();
        return isMoved ? minimum + (maximum - minimum) * slider.Value : value;
    }

    public bool BackButton()
    {
        if (!Button("Back")) return false;
        Editor.PopMenu();
        return true;
    }
}
