namespace Torvane.Core;

/// <summary>A product on offer for a while, as the server assigned it to the player.</summary>
public class SaleDynamicModel
{
    public string id = null!;
    public string? in_app;
    public int start_time;
    public int end_time;
    public string? sale_description;
}

/// <summary>An offer whose price rises with each purchase.</summary>
public class IncrementalSaleDynamicModel
{
    public string id = null!;
    public string? prize;
    public string? type;
    public int amount;
    public int limit;
    public string? resource;
    public int base_price;
    public int by_purchase_multiplier;
    public int times_purchased;
    public int end_time;
}
