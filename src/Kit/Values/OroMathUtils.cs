namespace Torvane.Oro.Game.Utils;

public static class OroMathUtils
{
    /// <summary>
    /// Returns the remainder of a division, with the sign of the divisor: −1 modulo 5 is 4. Divides with single precision, so the result may be
    /// wrong if <paramref name="a"/> exceeds 16 million.
    /// </summary>
    public static int Mod(int a, int n) => a - n * (int)MathF.Floor((float)a / n);
}
