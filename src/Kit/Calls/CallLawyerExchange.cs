using Torvane.Online;

namespace Torvane.Pax.Lawyers;

/// <summary>Gives somebody who came as a prize back to the server.</summary>
public class CallLawyerExchange() : CallBase("Teacher/Exchange")
{
    public string Id { set => AddParameter("id", value); }
    public eRarity Rarity { set => AddParameter("rarity", $"{value}".ToLowerInvariant()); }
}
