namespace Torvane.Core;

/// <summary>An offer that the server has made to this player: the id of a product, and the time in which he can buy it.</summary>
public class SaleDynamicModel
{
    public string id = null!;
    public string? in_app;
    public int start_time;
    public int end_time;
    public string? sale_description;
}
