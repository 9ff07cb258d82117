using System.Numerics;

namespace Pax.Engine;

/// <summary>A ring that runs out clockwise, from its top: copies of a round picture, so close that they make a line.</summary>
public sealed class Ring : Graphic
{
    private const int Copies = 90;

    private int _left = Copies;

    public string Image { get; set; } = "";
    public float Thickness { get; set; } = 5;

    /// <summary>How much is left, from 1 to 0. It is painted anew only when a copy goes.</summary>
    public float Fill
    {
        get => (float)_left / Copies;
        set => Set(ref _left, (int)MathF.Ceiling(Math.Clamp(value, 0, 1) * Copies));
    }

    internal override void Paint(Brush brush, Rect box)
    {
        var radius = (Math.Min(box.Width, box.Height) - Thickness) / 2;
        for (var i = Copies - _left; i < Copies; i++)
        {
            var (sin, cos) = MathF.SinCos(MathF.Tau * i / Copies);
            brush.Copy(Image, box.Center + radius * new Vector2(sin, cos), Thickness, Thickness, Color);
        }
    }
}
