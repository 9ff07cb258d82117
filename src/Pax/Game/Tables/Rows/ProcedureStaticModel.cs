namespace Torvane.Pax.Game;

/// <summary>
/// The papers that an office needs for a case. Each paper has its id and its fewest and most pieces at the same index of the three lists.
/// </summary>
public sealed class ProcedureStaticModel
{
    public string id = "";
    public string[] elementIds = [];
    public int[] minAmounts = [];
    public int[] maxAmounts = [];
}
