namespace torvane.characters;

/// <summary>A character at work in a room, who adds a share of the room's production: 0.1 adds a tenth.</summary>
public sealed class Worker(string character_id, double production_boost_factor)
{
    public string character_id = character_id;
    public double production_boost_factor = production_boost_factor;
}
