namespace Torvane.Core;

public interface IIncrementalSale : IModel
{
    IncrementalSaleDynamicModel Data { get; }
    string? Prize { get; }
    string? Type { get; }
    int Amount { get; }
    int Limit { get; }
    string? Resource { get; }
    int BasePrice { get; }
    int Multiplier { get; }
    int TimesPurchased { get; }
    int EndTime { get; }
    void AssociateWith(IncrementalSaleDynamicModel data);
}

public delegate IIncrementalSale IncrementalSaleFactory();

public class IncrementalSale : IIncrementalSale
{
    public IncrementalSaleDynamicModel Data { get; set; } = new();

    public string Id { get => Data.id; set => Data.id = value; }
    public string? Prize => Data.prize;
    public string? Type => Data.type;
    public int Amount => Data.amount;
    public int Limit => Data.limit;
    public string? Resource => Data.resource;
    public int BasePrice => Data.base_price;
    public int Multiplier => Data.by_purchase_multiplier;
    public int TimesPurchased => Data.times_purchased;
    public int EndTime => Data.end_time;

    public void AssociateWith(IncrementalSaleDynamicModel data) => Data = data;
}

/// <summary>The record of an incremental sale: an offer whose price rises with each purchase.</summary>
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
