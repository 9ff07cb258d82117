using System.Numerics;

namespace Pax.Engine;

/// <summary>Something to see within the object's <see cref="Area"/>.</summary>
public abstract class Graphic : Component
{
    public Color Color { get; set; } = Color.White;

    /// <summary>Whether the pointer finds it.</summary>
    public bool CatchesPointer { get; set; } = true;

    /// <summary>Drawn without its colours, as for a thing that can't be had.</summary>
    public bool IsGrey { get; set; }
}

/// <summary>A picture by its name; without one, a plain rectangle of its colour.</summary>
public sealed class Picture : Graphic
{
    public string Image { get; set; } = "";

    /// <summary>Borders that keep their width while the middle stretches, in units on all four sides.</summary>
    public float Slice { get; set; }
    public bool KeepsProportions { get; set; }

    /// <summary>How much is shown, from the left: 0 to 1.</summary>
    public float Fill { get; set; } = 1;

    /// <summary>The picture is repeated at this size in units and moved by <see cref="TileOffset"/>; zero: not tiled.</summary>
    public Vector2 TileSize { get; set; }
    public Vector2 TileOffset { get; set; }
}

public enum TextAlign { Left, Center, Right }

/// <summary>
/// A text. It knows `&lt;b>`, `&lt;i>`, `&lt;color=#78ea59>` and pictures in the line: `&lt;sprite name=triangle>`. It wraps at
/// its area's width, and shrinks before it cuts.
/// </summary>
public sealed class Label : Graphic
{
    private string _text = "";

    public Label()
    {
        Color = Color.Hex("#2B3554");
        CatchesPointer = false;
    }

    public string Text
    {
        get => _text;
        set
        {
            if (_text == value) return;
            _text = value;
            if (Object is not null) World.LayoutVersion++;
        }
    }

    public float Size { get; set; } = 15;

    /// <summary>400 regular to 900 black.</summary>
    public int Weight { get; set; } = 700;
    public TextAlign Align { get; set; } = TextAlign.Center;
    public float LineHeight { get; set; } = 1.25f;
    public bool Wraps { get; set; } = true;

    /// <summary>Tags don't count; all when negative.</summary>
    public int VisibleCharacters { get; set; } = -1;

    /// <summary>Width of an ink outline, for text over the world.</summary>
    public float Outline { get; set; }
    public Color OutlineColor { get; set; } = Color.Hex("#2B3554");

    /// <summary>How far a darker copy lies below the text, for text on coloured buttons.</summary>
    public float Shadow { get; set; }
}
