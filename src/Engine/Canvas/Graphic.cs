using System.Numerics;

namespace Pax.Engine;

/// <summary>Base class of components that draw something within their object's <see cref="Area"/>.</summary>
public abstract class Graphic : AreaPart
{
    private Color _color = Color.White;
    private Finish _finish;

    public Color Color { get => _color; set => Set(ref _color, value); }

    /// <summary>Whether the pointer can hit the graphic. Otherwise clicks go to what lies behind it.</summary>
    public bool CatchesPointer { get; set; } = true;

    public Finish Finish { get => _finish; set => Set(ref _finish, value); }

    internal abstract void Paint(Brush brush, Rect box);

    /// <summary>Whether a click at this point of the area hits the graphic.</summary>
    internal virtual bool Covers(Vector2 point, Rect box) => box.Contains(point);

    protected override void OnCreated()
    {
        if (Object.Area is null) Object.Add<Area>();
    }
}

/// <summary>A shadow that is drawn behind a <see cref="Picture"/>. All lengths are in units.</summary>
/// <param name="Image">Name of the shadow's own picture.</param>
/// <param name="Slice">Width of its borders, which aren't stretched.</param>
/// <param name="Reach">How far the shadow extends beyond the picture on each side.</param>
/// <param name="Drop">How far the shadow is moved down.</param>
public sealed record Shade(string Image, float Slice, float Reach, float Drop);

/// <summary>Draws a picture from the content folder, stretched over the area. By default, a plain rectangle.</summary>
public sealed class Picture : Graphic
{
    private const string Plain = "plain";

    private string _image = Plain;
    private float _slice;
    private bool _keepsProportions;
    private float _fill = 1, _rounding, _tileRadius;
    private Vector2 _tileSize, _tileOffset;
    private Shade? _shade;
    private Bitmap? _bitmap;
    private ShaderMaterial? _material;

    /// <summary>
    /// Name of the picture. By default "plain", which is a rectangle in the <see cref="Graphic.Color"/>. If it is empty, nothing is drawn.
    /// </summary>
    public string Image { get => _image; set => Set(ref _image, value); }

    /// <summary>Width in units of the picture's borders, which aren't stretched. 0 stretches the whole picture.</summary>
    public float Slice { get => _slice; set => Set(ref _slice, value); }
    public bool KeepsProportions { get => _keepsProportions; set => Set(ref _keepsProportions, value); }

    /// <summary>
    /// Radius of rounded corners, as a share of the picture's width. Ignored with <see cref="Slice"/>, <see cref="TileSize"/> and
    /// <see cref="Bitmap"/>.
    /// </summary>
    public float Rounding { get => _rounding; set => Set(ref _rounding, value); }

    /// <summary>
    /// Share of the area's width that is filled from the left, as in a progress bar: 0 to 1. A picture with a <see cref="Slice"/> becomes narrower,
    /// and any other is cut off. A <see cref="Bitmap"/> is always shown whole, except that 0 hides it.
    /// </summary>
    public float Fill { get => _fill; set => Set(ref _fill, Math.Clamp(value, 0, 1)); }

    /// <summary>If this isn't zero, the picture fills the area as a pattern that repeats at this size in units.</summary>
    public Vector2 TileSize { get => _tileSize; set => Set(ref _tileSize, value); }

    /// <summary>How far the repeated pattern is moved, in units.</summary>
    public Vector2 TileOffset { get => _tileOffset; set => Set(ref _tileOffset, value); }

    /// <summary>Radius of the area's rounded corners, in units. Only used for a repeated picture.</summary>
    public float TileRadius { get => _tileRadius; set => Set(ref _tileRadius, value); }
    public Shade? Shade { get => _shade; set => Set(ref _shade, value); }

    /// <summary>Pixels that are drawn in place of the picture that <see cref="Image"/> names.</summary>
    public Bitmap? Bitmap { get => _bitmap; set => Set(ref _bitmap, value); }

    /// <summary>The shader that draws the picture, but not its <see cref="Shade"/>.</summary>
    public ShaderMaterial? Material { get => _material; set => Set(ref _material, value); }

    internal override void Paint(Brush brush, Rect box)
    {
        if (_fill == 0 || _image == "") return;
        if (_shade is { } shade)
        {
            var below = box.Grown(shade.Reach);
            brush.DrawInNineParts(shade.Image, below with { Y = below.Y - shade.Drop }, shade.Slice, Color.White.Fade(Color.A));
        }
        brush.Material = _material;
        var filled = box with { Width = box.Width * _fill };
        if (_bitmap is not null) brush.DrawBitmap(_bitmap, _keepsProportions ? Proportioned(box) : box, Color);
        else if (_image == Plain && _rounding == 0) brush.Fill(filled, Color);
        else if (_tileSize.X > 0 && _tileSize.Y > 0) PaintTiles(brush, filled);
        else if (_slice > 0) brush.DrawInNineParts(_image, filled, _slice, Color);
        else brush.DrawPicture(_image, _keepsProportions ? Proportioned(box) : box, Color, _fill, _rounding);
    }

    /// <summary>Draws the repeated pattern. The rounded corners consist of strips that are 1 unit high and become shorter.</summary>
    private void PaintTiles(Brush brush, Rect box)
    {
        var middle = new Rect(box.X, box.Y + _tileRadius, box.Width, box.Height - 2 * _tileRadius);
        brush.DrawTiles(_image, box, middle, _tileSize, _tileOffset, Color);
        for (var depth = 0; depth < _tileRadius; depth++)
        {
            var rise = _tileRadius - depth - 0.5f;
            var inset = _tileRadius - MathF.Sqrt(_tileRadius * _tileRadius - rise * rise);
            var strip = new Rect(box.X + inset, box.Y + depth, box.Width - 2 * inset, 1);
            brush.DrawTiles(_image, box, strip, _tileSize, _tileOffset, Color);
            brush.DrawTiles(_image, box, strip with { Y = box.Top - depth - 1 }, _tileSize, _tileOffset, Color);
        }
    }

    /// <summary>The largest rectangle in the middle of the box that has the picture's proportions.</summary>
    private Rect Proportioned(Rect box)
    {
        var size = _bitmap is null ? World.Pictures.SizeOf(_image) : new Vector2(_bitmap.Width, _bitmap.Height);
        size *= Math.Min(box.Width / size.X, box.Height / size.Y);
        return new Rect(box.Center - size / 2, size);
    }
}
