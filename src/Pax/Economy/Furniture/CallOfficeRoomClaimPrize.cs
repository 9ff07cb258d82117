using Torvane.Online;

namespace Torvane.Pax.Economy;

/// <summary>
/// Asks the server to grant a prize for the furniture of a room. The server adds gems to the player's account; the game hands over all other prizes.
/// </summary>
public sealed class CallOfficeRoomClaimPrize() : CallBase("/OfficeRoom/ClaimPrize")
{
    /// <summary>Error code of the server: this prize was granted before.</summary>
    public const int ERROR_CLAIM_NOT_POSSIBLE = 50001;
    public const int ERROR_PRIZE_NOT_FOUND = 50002;

    public string OfficeZoneId { set => AddParameter("office_name", value); }

    /// <summary>Index of the furniture tier that the prize belongs to, from 0. A room has one tier for each of its levels.</summary>
    public int OfficeTierNumber { set => AddParameter("office_tier", value); }
    public int PrizeIndex { set => AddParameter("prize_index", value); }
}
