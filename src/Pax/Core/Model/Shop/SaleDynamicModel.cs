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
