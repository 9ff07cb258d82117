using System.Numerics;

namespace Pax.Engine;

/// <summary>The size that an area would like to have in a row, column or grid; a negative side follows from its content.</summary>
public sealed class Preferred : Component
{
    private Vector2 _size = new(-1, -1);
    private float _share;

    public Vector2 Size { get => _size; set { _size = value; Object?.Area?.LayoutChanged(); } }

    /// <summary>Its share of the room that is left over in a row or column.</summary>
    public float Share { get => _share; set { _share = value; Object?.Area?.LayoutChanged(); } }

    /// <summary>It stands where its anchors say, whatever the layout around it does.</summary>
    public bool IsIgnored { get; set; }
}

public enum Flow { Row, Column, Grid }

/// <summary>Puts the active areas directly below it in order: side by side, one below the other, or in cells.</summary>
public sealed class Arrangement : Component
{
    public Flow Flow { get; set; }
    public float Gap { get; set; }

    /// <summary>Left, bottom, right, top.</summary>
    public Vector4 Padding { get; set; }

    /// <summary>Size of a cell of a grid.</summary>
    public Vector2 Cell { get; set; } = new(100, 100);

    /// <summary>Where the content lies when there is room left: 0 left or bottom, 1 right or top.</summary>
    public Vector2 Align { get; set; } = new(0, 1);

    /// <summary>Children take the whole of the other axis.</summary>
    public bool StretchesAcross { get; set; } = true;

    /// <summary>The area takes the size of its content along the flow.</summary>
    public bool FitsContent { get; set; }
}
