namespace torvane.resources;

/// <summary>Definition of a resource, with the amount that a player starts with and its price in premium currency.</summary>
public sealed class ResourceStaticModel
{
    public string id = null!;
    public string? resource;
    public bool is_worker;
    public int initial;
    public bool premium;
    public bool is_primary;
    public bool interpolate_conversion;
    public int[]? premium_conversion_range;
    public int[]? premium_conversion_value;
    public string? icon;
    public int min_warehouse_capacity;
}
