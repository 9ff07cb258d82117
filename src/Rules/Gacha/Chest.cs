namespace torvane.gacha;

public sealed class Chest
{
    public string? id;
    public int weight;
    public int force_total;
    public List<PrizeChest> prizes = [];
    /// <summary>The rows, counted from 1, whose quantities add up to the forced total.</summary>
    public List<int> force_qty_columns = [];
}

/// <summary>A row of a chest: prizes of one category, as many as its stock allows.</summary>
public class PrizeChest(Random random)
{
    public string category = "";
    public int qty;
    /// <summary>How much each prize is worth: "4", or from "2-5".</summary>
    public string force_qty = "";
    public double probability = 1;
    public bool highlight;

    public virtual int GetFinalQuantity() => GetMin() + random.Below(GetMax() - GetMin() + 1);

    public virtual int GetMin() => Bound(0);

    public virtual int GetMax() => Bound(1);

    private int Bound(int index)
    {
        var bounds = force_qty.Split('-');
        return LeadingNumber.Integer(bounds[Math.Min(index, bounds.Length - 1)]) ?? 0;
    }
}
