namespace torvane.gacha;

public sealed class Chest
{
    public string? id;
    public int weight;
    public int force_total;
    public List<PrizeChest> prizes = [];
    /// <summary>Numbers of the rows, counted from 1, whose quantities must add up to <see cref="force_total"/>.</summary>
    public List<int> force_qty_columns = [];
}

/// <summary>A row in a chest's list of prizes: the category from which it draws, and its stock.</summary>
public class PrizeChest(Random random)
{
    public string category = "";
    /// <summary>Stock: number of prizes that this row can still give.</summary>
    public int qty;
    /// <summary>Quantity of each prize: a number such as "4", or a range such as "2-5".</summary>
    public string force_qty = "";
    /// <summary>Probability of each prize. After the first that isn't drawn, the row gives no more in this draw.</summary>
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
