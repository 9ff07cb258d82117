namespace Torvane.Core;

/// <summary>A prize draw that the player can buy for `amount` of `resource`. `free_every_minutes` is the time between two free ones.</summary>
public class GachaSpinStaticModel
{
    public string id = "";
    public bool active;
    public bool show_timer;
    public string store_location = "";
    public bool store_highlighted;
    public DateTime start_date = DateTime.UnixEpoch;
    public DateTime end_date = DateTime.UnixEpoch;
    public int free_every_minutes;
    public string gacha = "";
    public string resource = "";
    public int amount;
}
