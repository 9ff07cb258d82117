namespace Torvane.Core;

/// <summary>A draw that the player can launch, for a price or now and then for nothing.</summary>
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
