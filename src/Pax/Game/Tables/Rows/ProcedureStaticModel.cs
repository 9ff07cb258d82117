namespace Torvane.Pax.Game;

/// <summary>The papers that an office needs for a case. Values at the same index of the three lists belong to the same paper.</summary>
public sealed class ProcedureStaticModel
{
    public string id = "";
    public string[] elementIds = [];
    public int[] minAmounts = [];
    public int[] maxAmounts = [];
}
