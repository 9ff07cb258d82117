using System.Numerics;

namespace Pax.Engine;

/// <summary>Something to see within the object's <see cref="Area"/>.</summary>
public abstract class Graphic : AreaPart
{
    private Color _color = Color.White;
    private Finish _finish;

    public Color Color { get => _color; set => Set(ref _color, value); }

    /// <summary>Whether the pointer finds it.</summary>
    public bool CatchesPointer { get; set; } = true;

    public Finish Finish { get => _finish; set => Set(ref _finish, value); }

    internal abstract void Paint(Brush brush, Rect box);

    /// <summary>Whether the pointer is on it there, if it catches the pointer at all.</summary>
    internal virtual bool Covers(Vector2 point, Rect box) => box.Contains(point);

    protected override void OnCreated()
    {
        if (Object.Area is null) Object.Add<Area>();
    }
}

/// <summary>The stretching picture of a shadow: how far it reaches beyond what throws it, and how much lower it lies.</summary>
public sealed record Shade(string Image, float Slice, float Reach, float Drop);

/// <summary>A picture by its name. A new one is a plain rectangle of its colour; without a name nothing is seen.</summary>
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

    public string Image { get => _image; set => Set(ref _image, value); }

    /// <summary>Borders that keep their width while the middle stretches, in units on all four sides.</summary>
    public float Slice { get => _slice; set => Set(ref _slice, value); }
    public bool KeepsProportions { get => _keepsProportions; set => Set(ref _keepsProportions, value); }

    /// <summary>Cuts its corners round, by this share of its width: for portraits in a frame.</summary>
    public float Rounding { get => _rounding; set => Set(ref _rounding, value); }

    /// <summary>How much is shown, from the left: 0 to 1.</summary>
    public float Fill { get => _fill; set => Set(ref _fill, Math.Clamp(value, 0, 1)); }

    /// <summary>The picture is repeated at this size in units and moved by <see cref="TileOffset"/>; zero: not tiled.</summary>
    public Vector2 TileSize { get => _tileSize; set => Set(ref _tileSize, value); }
    public Vector2 TileOffset { get => _tileOffset; set => Set(ref _tileOffset, value); }

    /// <summary>Of the round corners that tiles end at, in units.</summary>
    public float TileRadius { get => _tileRadius; set => Set(ref _tileRadius, value); }

    /// <summary>Drawn first, for what floats over its surroundings.</summary>
    public Shade? Shade { get => _shade; set => Set(ref _shade, value); }

    /// <summary>Shown whole, in place of a drawing.</summary>
    public Bitmap? Bitmap { get => _bitmap; set => Set(ref _bitmap, value); }

    /// <summary>What it is drawn through, but for its shade.</summary>
    public ShaderMaterial? Material { get => _material; set => Set(ref _material, value); }

    internal override void Paint(Brush brush, Rect box)
    {
        if (_fill == 0 || _image == "") return;
        if (_shade is { } shade)
        {
            var below = box.Grown(shade.Reach);
            brush.Slices(shade.Image, below with { Y = below.Y - shade.Drop }, shade.Slice, Color.White.Fade(Color.A));
        }
        brush.Material = _material;
        var filled = box with { Width = box.Width * _fill };
        if (_bitmap is not null) brush.Own(_bitmap, _keepsProportions ? Proportioned(box) : box, Color);
        else if (_image == Plain && _rounding == 0) brush.Fill(filled, Color);
        else if (_tileSize.X > 0 && _tileSize.Y > 0) PaintTiles(brush, filled);
        else if (_slice > 0) brush.Slices(_image, filled, _slice, Color);
        else brush.Picture(_image, _keepsProportions ? Proportioned(box) : box, Color, _fill, _rounding);
    }

    /// <summary>Where the corners are round, in strips.</summary>
    private void PaintTiles(Brush brush, Rect box)
    {
        var middle = new Rect(box.X, box.Y + _tileRadius, box.Width, box.Height - 2 * _tileRadius);
        brush.Tiles(_image, box, middle, _tileSize, _tileOffset, Color);
        for (var depth = 0; depth < _tileRadius; depth++)
        {
            var rise = _tileRadius - depth - 0.5f;
            var inset = _tileRadius - MathF.Sqrt(_tileRadius * _tileRadius - rise * rise);
            var strip = new Rect(box.X + inset, box.Y + depth, box.Width - 2 * inset, 1);
            brush.Tiles(_image, box, strip, _tileSize, _tileOffset, Color);
            brush.Tiles(_image, box, strip with { Y = box.Top - depth - 1 }, _tileSize, _tileOffset, Color);
        }
    }

    private Rect Proportioned(Rect box)
    {
        var size = _bitmap is null ? World.Pictures.SizeOf(_image) : new Vector2(_bitmap.Width, _bitmap.Height);
        size *= Math.Min(box.Width / size.X, box.Height / size.Y);
        return new Rect(box.Center - size / 2, size);
    }
}
