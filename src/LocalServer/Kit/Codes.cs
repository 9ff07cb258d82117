namespace Pax.LocalServer.Kit;

/// <summary>Error codes of <see cref="KitCommands"/>. The client has the same numbers in its ErrorCodes.</summary>
internal static class Codes
{
    public const int
        ItemsInvalidOperation = 302, ItemsNoQuantity = 304, ItemsInvalidTemplate = 311, ItemsInvalidInstance = 313,
        CraftingInsufficientItems = 351, CraftingItemNotFound = 352, CraftingNotEnoughResources = 353,
        InventoryFull = 507, InventoryInvalidSlot = 512, InventoryInvalidInstance = 513,
        CharacterNoResources = 601, CharacterMaxLevelNeeded = 605, CharacterInvalidTemplate = 611, CharacterInvalidInstance = 613,
        InvalidNick = 900, UnknownResource = 902, FillInsufficientPremium = 904, FillAlreadyMax = 905,
        MessageNotFound = 1201, MessageHasNoRewards = 1202,
        IncrementalSaleNotFound = 1401, IncrementalSaleTooExpensive = 1402, IncrementalSaleLimitReached = 1403,
        FriendsInvalidUser = 1500, AlreadyFriend = 1502, AlreadyPending = 1503, NotPending = 1504, NotFriends = 1506, GiftedToday = 1507,
        ClanInvalidName = 1701, ClanNameUsed = 1702, ClanNotEnoughLevel = 1703, ClanNotEnoughResources = 1704, AlreadyInClan = 1705,
        ClanExitDelay = 1706, NotInClan = 1707, ClanNotEnoughPermissions = 1708, NoClanFound = 1709, ClanIsFull = 1710,
        ChestsNotEnoughResources = 1801, ChestsInvalidInstance = 1813, ChestsInvalidState = 1816, ChestsInvalidTime = 1850;
}
