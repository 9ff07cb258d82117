namespace Torvane.Core;

public class ArenaStaticModel
{
    public string id = "";
    public int min_elo;
    public int max_elo;
    public string gacha_on_win = "";
}
