namespace torvane.characters;

/// <summary>A character who works in a building and raises its production. A factor of 0.1 adds 10%.</summary>
public sealed class Worker(string character_id, double production_boost_factor)
{
    public string character_id = character_id;
    public double production_boost_factor = production_boost_factor;
}
