namespace Torvane.Pax.Game;

/// <summary>The papers that an office needs. The lists run side by side.</summary>
public sealed class ProcedureStaticModel
{
    public string id = "";
    public string[] elementIds = [];
    public int[] minAmounts = [];
    public int[] maxAmounts = [];
}
