using Torvane.Online;

namespace Torvane.Pax.Economy;

/// <summary>Asks the server for a prize of a furnished room. Gems come with the reply, in the player's account.</summary>
public sealed class CallOfficeRoomClaimPrize() : CallBase("/OfficeRoom/ClaimPrize")
{
    /// <summary>It was given already, or there is no such prize.</summary>
    public const int ERROR_CLAIM_NOT_POSSIBLE = 50001, ERROR_PRIZE_NOT_FOUND = 50002;

    public string OfficeZoneId { set => AddParameter("office_name", value); }

    /// <summary>Which of the room's levels of furniture, from 0.</summary>
    public int OfficeTierNumber { set => AddParameter("office_tier", value); }
    public int PrizeIndex { set => AddParameter("prize_index", value); }
}
