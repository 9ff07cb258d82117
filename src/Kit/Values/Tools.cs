using System.Numerics;
using Pax.Engine;

namespace Torvane.Core.Game.Utils;

/// <summary>How far colours lie apart. Opacity never counts.</summary>
public static class Tools
{
    public static Color HexToRGB(string hex) => Color.Hex(hex[..6]);

    /// <summary>"FF8000"</summary>
    public static string ColorToHex(Color color) => $"{ToByte(color.R):X2}{ToByte(color.G):X2}{ToByte(color.B):X2}";

    /// <summary>The plain distance, in steps of 1/255 summed over red, green and blue.</summary>
    public static int Distance(Color a, Color b) => Steps(a.R, b.R) + Steps(a.G, b.G) + Steps(a.B, b.B);

    /// <summary>The distance that an eye sees: CIE94 with its weights for graphic arts.</summary>
    public static float ColorDistance(Color a, Color b)
    {
        var from = XYZToCIE_LAB(RGBToXYZ(a));
        var to = XYZToCIE_LAB(RGBToXYZ(b));
        var chromaFrom = new Vector2(from.Y, from.Z).Length();
        var lightness = from.X - to.X;
        var chroma = chromaFrom - new Vector2(to.Y, to.Z).Length();
        var all = Vector3.Distance(from, to);
        var hue = MathF.Sqrt(all) > MathF.Sqrt(Math.Abs(lightness)) + MathF.Sqrt(Math.Abs(chroma))
            ? MathF.Sqrt(all * all - lightness * lightness - chroma * chroma)
            : 0;
        return new Vector3(lightness, chroma / (1 + 0.045f * chromaFrom), hue / (1 + 0.015f * chromaFrom)).Length();
    }

    /// <summary>L, A and B.</summary>
    public static Vector3 XYZToCIE_LAB(Vector3 xyz)
    {
        var x = Root(xyz.X);
        var y = Root(xyz.Y);
        var z = Root(xyz.Z);
        return new Vector3(116 * y - 16, 500 * (x - y), 200 * (y - z));

        static float Root(float value) => value > 0.008856f ? MathF.Cbrt(value) : 7.787f * value + 16f / 116;
    }

    private static Vector3 RGBToXYZ(Color color)
    {
        var r = Linear(color.R);
        var g = Linear(color.G);
        var b = Linear(color.B);
        return new Vector3(
            0.4124f * r + 0.3576f * g + 0.1805f * b,
            0.2126f * r + 0.7152f * g + 0.0722f * b,
            0.0193f * r + 0.1192f * g + 0.9505f * b);

        static float Linear(float value) =>
            100 * (value <= 0.04045f ? value / 12.92f : MathF.Pow((value + 0.055f) / 1.055f, 2.4f));
    }

    private static int ToByte(float channel) => (int)MathF.Round(Math.Clamp(channel, 0, 1) * 255);
    private static int Steps(float a, float b) => (int)(Math.Abs(a - b) * 255);
}
