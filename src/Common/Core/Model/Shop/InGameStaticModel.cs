namespace Torvane.Core;

/// <summary>
/// A product that the player buys with a currency of the game. He pays `amount` of `resource`, and gets `amount_result` of `result_resource`.
/// </summary>
public class InGameStaticModel
{
    public string id = "";
    public string code = "";
    public string resource = "";
    public int amount;
    public string result_resource = "";
    public int amount_result;
    public string gacha = "";
    public string event_name = "";
}
