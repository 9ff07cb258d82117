namespace Torvane.Oro.Game.Utils;

public static class OroMathUtils
{
    /// <summary>Returns the remainder of a division, which has the sign of the divisor: −1 modulo 5 is 4.</summary>
    public static int Mod(int a, int n) => a - n * (int)MathF.Floor((float)a / n);
}
