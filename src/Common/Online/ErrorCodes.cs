using System.Reflection;

namespace Torvane.Online;

/// <summary>
/// Values of "result" and "errorCode" in the server's replies. The client also sets some of them itself, for example when no reply comes.
/// See also <see cref="WebCallJsonEngine.IsSilent"/>.
/// </summary>
public static class ErrorCodes
{
    // General
    public const int None = 99, NotImplemented = -1, ResultFatalError = 0, ResultOK = 1, ResultCallError = 2,
        UnexpectedException = 3, ConnectionError = 4, ErrorDownloadingGameData = 5, UserBanned = 6, ProxyError = 7, BadSign = 10,
        BadParameters = 11, ClientVersionRequireUpdate = 12, ServerUnderMaintenance = 13;

    // Session
    public const int ResultSessionNotFound = 100, ResultSessionAnotherDevice = 101;

    // Buildings
    public const int BuildingsNone = 200, BuildingsNoResources = 201, BuildingsInvalidOperation = 202,
        BuildingsInvalidDefinition = 203, BuildingsMainBuildingMissing = 204, BuildingsInvalidMainBuildingLevel = 205,
        BuildingsMaxQuantityReached = 206, BuildingsMaxLevelReached = 207, BuildingsInvalidTemplateId = 211,
        BuildingsNoProduction = 212, BuildingsInvalidInstanceId = 213, BuildingsInvalidId = 214, BuildingUsedId = 215,
        BuildingStateInvalid = 216, BuildingsWorkerNotAvailable = 217, BuildingsMaxWorkersUsed = 218, BuildingsInvalidTime = 250;

    // Items
    public const int ItemsNone = 300, ItemsNotStackable = 301, ItemsInvalidOperation = 302, ItemsNoQuantity = 304,
        ItemsUnknownError = 310, ItemsInvalidTemplateId = 311, ItemsInvalidInstanceId = 313, ItemsInvalidTime = 350,
        ItemsCraftingInsufficientItems = 351, ItemsSourceItemNotFound = 352, ItemsCraftingNotEnoughResources = 353,
        ItemsNotUpgradable = 354;

    // Skills
    public const int SkillsNone = 355, SkillsNotUpgradable = 356, SkillsSourceItemNotFound = 357, SkillResourceNoQuantity = 358;

    // User loading
    public const int UnableToLoadUser = 400, NothingStored = 404;

    // Inventory
    public const int InventoryNone = 500, InventoryInvalidItem = 501, InventoryFull = 507, InventoryInvalidTemplateId = 511,
        InventoryInvalidSlot = 512, InventoryInvalidInstanceId = 513, InventoryInvalidTime = 550;

    // Characters
    public const int CharacterNone = 600, CharacterNoResources = 601, CharacterNoFragments = 602,
        CharacterInvalidDefinition = 603, CharacterMaxLevelNeeded = 605, CharacterMaxRarityReached = 607,
        CharacterUnknownError = 610, CharacterInvalidTemplateId = 611, CharacterInvalidInstanceId = 613,
        CharacterInvalidTime = 650;

    // Gacha and spins
    public const int GachaNotFound = 700, GachaConfigurationNotFound = 701, SpinsConfigurationNotFound = 702, SpinNotFound = 703,
        SpinNotEnoughResources = 704, SpinNotActive = 705, SpinInvalidDate = 706;

    // Purchases
    public const int InAppNotFound = 800, InGameNotFound = 801, InGameInsufficientResources = 802, InAppInvalidReceipt = 803;

    // User
    public const int UsedOrInvalidNick = 900, UserAlreadyHasNick = 901, UserUnknownResource = 902,
        UserResourcePremiumNotFound = 903, UserFillWarehouseInsufficientPremium = 904, UserFillAlreadyMax = 905;

    // Player creation
    public const int ResultBIErrorCreatePlayerError = 1000;

    // Quests
    public const int QuestsNotFound = 1100, QuestsNotComplete = 1101, QuestsUnableToClaimUnknown = 1102,
        QuestsAlreadyClaimed = 1103;

    // Inbox
    public const int InBoxOk = 1200, InBoxMessageNotFound = 1201, InBoxMessageHasNoRewards = 1202;

    // Sales
    public const int SaleTierNotFound = 1301, SaleNotFound = 1302, SaleIndexInvalid = 1303;

    // Incremental sales
    public const int IncrementalSaleNotFound = 1401, IncrementalSaleNotEnoughtResources = 1402,
        IncrementalSalePurchaseLimitReached = 1403;

    // Friends
    public const int FriendsInvalidUser = 1500, FriendsMaxFriendsReached = 1501, FriendsUserAlreadyFriend = 1502,
        FriendsUserAlreadyPending = 1503, FriendsUserNotPending = 1504, FriendsOtherMaxFriendsReached = 1505,
        FriendsNotFriends = 1506, FriendsTodayMaxFriendsReached = 1507;

    // Combat log
    public const int CombatLogNone = 1600, CombatLogInvalidRevengeId = 1601, CombatLogCombatCannotBeAvenged = 1602,
        CombatLogRevengeInvalidOpponent = 1603;

    // Clans
    public const int ClanNone = 1700, ClanCreateInvalidName = 1701, ClanCreateNameAlreadyUsed = 1702,
        ClanCreateNotEnoughLevel = 1703, ClanCreateNotEnoughResources = 1704, ClanUserAlreadyBelongsToAClan = 1705,
        ClanUserMustWaitAfterJoinOrBeExpelled = 1706, ClanNotInClan = 1707, ClanNotEnoughtPermissions = 1708,
        ClanDoesNotExists = 1709, ClanJoinMemberLimitReached = 1710;

    // Chests
    public const int ChestsNone = 1800, ChestsNotEnoughResources = 1801, ChestsInvalidTemplateId = 1811,
        ChestsInvalidInstanceId = 1813, ChestsInvalidState = 1816, ChestsInvalidTime = 1850;

    // Social-network link
    public const int SocialNetworkLinkNone = 1900, SocialNetworkLinkAlreadyExists = 1901, SocialNetworkLinkDoesNotExist = 1902;

    // Skins
    public const int SkinNone = 2000, SkinInvalidOperation = 2002, SkinInvalidTemplateId = 2011, SkinInvalidTime = 2050;

    // Flash sales
    public const int FlashSalesNone = 2100, FlashSalesInvalidId = 2101, FlashSalesInvalidStaticId = 2102;
}

/// <summary>Finds the names of <see cref="ErrorCodes"/>, for analytics.</summary>
public static class ErrorCodesInverse
{
    /// <summary>The name of each code. Two codes are left out, so that analytics reports them with the default text.</summary>
    private static readonly Dictionary<int, string> s_names = typeof(ErrorCodes)
        .GetFields(BindingFlags.Public | BindingFlags.Static)
        .Where(field => field.Name is not (nameof(ErrorCodes.NotImplemented) or nameof(ErrorCodes.ProxyError)))
        .ToDictionary(field => (int)field.GetRawConstantValue()!, field => field.Name);

    /// <summary>Returns the name of the code's constant, such as "UserBanned", or the default text if the code has none.</summary>
    public static string GetStringFromCode(int code, string defaultText) => s_names.GetValueOrDefault(code, defaultText);
}
