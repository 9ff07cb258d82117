using System.Globalization;
using Pax.Engine;
using Torvane.UI;

namespace torvane.gameeditor;

/// <summary>
/// Adds controls to a page of the developers' overlay, or to its bar. A page adds all its controls anew in each frame, which is called a pass.
/// Methods such as <see cref="Button"/> return what the developer has done with the control since the last pass.
/// </summary>
public sealed partial class GameEditorUI
{
    private static readonly Color s_box = Theme.Ink.Fade(0.94f), s_button = Color.Hex("#4A5678"), s_field = Color.Hex("#1B2237");
    private const float Gap = 4;

    private readonly Arrangement _ground;

    /// <summary>The rows, columns and lists that haven't ended yet, the innermost one last, with the number of their controls in this pass.</summary>
    private readonly List<(SceneObject Group, int Count)> _openGroups = [];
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
    /// Makes the next pass create its controls anew, instead of reusing those of the last page. Until then, that page can still add controls.
    /// </summary>
    public void Clear() => _isStale = true;

    public void StartPass()
    {
        if (_isStale) DestroyControls();
        _isStale = false;
        _openGroups.Clear();
        _openGroups.Add((_ground.Object, 0));
    }

    private void DestroyControls()
    {
        var controls = _ground.Object.Children;
        for (var i = controls.Count - 1; i >= 0; i--) controls[i].Destroy();
    }

    /// <summary>Ends all rows, columns and lists that the page hasn't ended itself.</summary>
    public void EndPass()
    {
        while (_openGroups.Count > 0) End();
    }

    public void SeparatorWide() => Separator(16);
    public void SeparatorMedium() => Separator(10);
    public void SeparatorThin() => Separator(6);

    /// <summary>Adds a centred title.</summary>
    public void Box(string text) => ReuseOrCreate<Label>("Title", MakeTitle).Text = text;
    public void Label(string text) => ReuseOrCreate<Label>("Label", MakeLabel).Text = text;

    /// <summary>Adds a button. Returns whether it has been clicked.</summary>
    /// <param name="width">In units; 0 for all the width that is free.</param>
    public bool Button(string text, float width = 0, TextAlign align = TextAlign.Center)
    {
        var part = ReuseOrCreate<Part>("Button", MakeButton);
        part.Label!.Align = align;
        part.Label.Text = text;
        if (width > 0) part.Wide(width);
        else FillFreeWidth(part);
        return part.WasUsedSinceLastCall();
    }

    /// <summary>
    /// Adds a field for text, and returns its current text. While the developer types, <paramref name="text"/> doesn't replace his input.
    /// </summary>
    public string TextField(string label, string? text)
    {
        StartRow();
        Label(label);
        var field = ReuseOrCreate<TextField>("TextField", MakeTextField);
        var part = field.Object.Get<Part>()!;
        var hasNewInput = field.Text != part.ReturnedText;
        if (!field.IsEditing && !hasNewInput) field.Text = text ?? "";
        End();
        part.ReturnedText = field.Text;
        return field.Text;
    }

    /// <summary>Adds a field for a whole number. Other characters are ignored; if no number remains, <paramref name="value"/> is returned.</summary>
    public int IntField(string label, int value)
    {
        var text = TextField(label, value.ToString(CultureInfo.InvariantCulture));
        var digits = NotInInteger().Replace(text, "");
        return int.TryParse(digits, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var typed) ? typed : value;
    }

    /// <summary>Adds a field for a number that isn't negative. Other characters are ignored, as in <see cref="IntField"/>.</summary>
    public float FloatField(string label, float value)
    {
        var text = TextField(label, value.ToString("#.0######", CultureInfo.InvariantCulture));
        var digits = NotInNumber().Replace(text, "");
        return float.TryParse(digits, NumberStyles.AllowDecimalPoint, CultureInfo.InvariantCulture, out var typed) ? typed : value;
    }

    public bool Toggle(string label, bool isOn)
    {
        StartRow();
        Label(label);
        if (Button(isOn ? "On" : "Off", 3 * Editor.settings.toggleSize + 20)) isOn = !isOn;
        End();
        return isOn;
    }

    /// <summary>
    /// Starts a section that can be opened and closed. Returns whether it is open: only then add its content. Call <see cref="EndCollapse"/> in any
    /// case.
    /// </summary>
    public bool StartCollapse(string label, bool open)
    {
        StartBox();
        if (Button((open ? "▼ " : "▷ ") + label, align: TextAlign.Left)) open = !open;
        StartGroup("Content", Flow.Column).Padding = new(12, 0, 0, 0);
        return open;
    }

    public void EndCollapse()
    {
        End();
        End();
    }

    /// <summary>Adds a list of names from which one is chosen, and returns the index of that one.</summary>
    /// <param name="current">Index of the chosen name.</param>
    /// <param name="open">Whether all names are visible, rather than only the chosen one. A click changes it.</param>
    public int ListPicker(string label, int current, IReadOnlyList<string> names, ref bool open)
    {
        if (current < 0 || current >= names.Count) current = 0;
        StartBox();
        StartRow();
        Label(label);
        if (Button(names[current])) open = !open;
        End();
        if (open) current = AddChoices(current, names, ref open);
        End();
        return current;
    }

    private int AddChoices(int current, IReadOnlyList<string> names, ref bool open)
    {
        for (var i = 0; i < names.Count; i++)
        {
            StartRow();
            ReuseOrCreate<Label>("Mark", MakeMark).Text = i == current ? " > " : " - ";
            if (Button(names[i], align: TextAlign.Left))
            {
                current = i;
                open = false;
            }
            End();
        }
        return current;
    }

    public string ListPicker(string label, string current, IReadOnlyList<string> names, ref bool open)
    {
        var index = 0;
        while (index < names.Count && names[index] != current) index++;
        var isUnknown = index == names.Count;
        if (isUnknown) index = 0;
        return names[ListPicker(label, index, names, ref open)];
    }

    public float Slider(string label, float value, float minimum, float maximum)
    {
        StartBox();
        StartRow();
        Label(label);
        ReuseOrCreate<Label>("Value", MakeValue).Text = value.ToString("0.000", CultureInfo.InvariantCulture);
        End();
        var slider = ReuseOrCreate<Slider>("Slider", MakeSlider);
        End();
        var part = slider.Object.Get<Part>()!;
        if (part.WasUsedSinceLastCall()) return minimum + (maximum - minimum) * slider.Value;
        slider.Value = (value - minimum) / (maximum - minimum);
        part.ForgetUse(); // Setting the value has counted as a use.
        return value;
    }

    /// <summary>Adds a button that leads back to the previous page. Returns whether it has been clicked.</summary>
    public bool BackButton()
    {
        if (!Button("Back")) return false;
        Editor.PopMenu();
        return true;
    }
}
