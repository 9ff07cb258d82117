using Pax.Engine;
using Torvane.Core.Game.Utils.ExtensionMethods;
using static Torvane.Globals.MiradorGlobalsConstants;

namespace Torvane.Pax.People;

/// <summary>What screens say about helpers, and how a bought pack brings them.</summary>
public sealed class UIManagersAdapter(
    PaxGameStaticModel data, IManagerService managersService, IZonesSystem zones, StatisticsSystem statistics,
    IGlobalsSystem globals, ISessionService sessions, World world)
{
    private const string Sheet = "MANAGERS";

    public void TryHireInAppManagers(PaxInAppStaticModel pack)
    {
        foreach (var id in pack.managers) managersService.HireManager(id);
    }

    public bool HasAnyInAppManager(PaxInAppStaticModel pack) => pack.managers.Any(managersService.HasManager);
    public PaxManagerStaticModel? GetFirstInAppManager(PaxInAppStaticModel pack) => GetAllInAppManagers(pack).FirstOrDefault();
    public List<PaxManagerStaticModel> GetAllInAppManagers(PaxInAppStaticModel pack) => GetManagers(pack.managers);
    public float SumManagersOfType(string type, PaxInAppStaticModel pack) => Sum(GetAllInAppManagers(pack), type);

    /// <summary>Leaves out ids that the table doesn't know.</summary>
    public List<PaxManagerStaticModel> GetManagers(IEnumerable<string> ids) =>
        [.. ids.Select(data.GetManager).OfType<PaxManagerStaticModel>()];

    /// <summary>Also true of a type that has no helpers.</summary>
    public bool HasAllManagersOfType(string type) =>
        data.managers.Values.All(row => row.type != type || managersService.HasManager(row.id));

    public string GetManagerName(PaxManagerStaticModel row) => world.Texts.Get($"MN_{row.id}_NAME", Sheet);
    public string GetManagerPrefix(PaxManagerStaticModel row) => world.Texts.Get($"MN_{row.id}_PREFIX", Sheet);
    public string GetManagerQuote(PaxManagerStaticModel row) => world.Texts.Get($"MN_{row.id}_QUOTE", Sheet);
    public string GetManagerHiredLabel(PaxManagerStaticModel row) => world.Texts.Get($"UI_HIRED_{row.gender}");
    public string GetManagerIcon(PaxManagerStaticModel row) => $"manager_{row.id.ToLowerInvariant()}";

    /// <summary>Empty for a type without an icon, whose helpers show their own picture.</summary>
    public string GetManagerTypeIcon(string type) => type switch
    {
        ManagersService.NO_ADS_MANAGER => "shop_noads_icon",
        ManagersService.OFFLINE_TYPE => "icon_time",
        ManagersService.PROFITS_TYPE => "shop_money_icon",
        ManagersService.CAPACITY_TYPE => "shop_safe_icon",
        _ => "",
    };

    public string GetManagerDescription(PaxManagerStaticModel row) => Describe(row.type, row.value);

    /// <summary>What the player gets with this helper. Some bring no number that could be summed up, and have words of their own.</summary>
    public (string Icon, string Text) GetManagerGift(PaxManagerStaticModel row) => row switch
    {
        { type: ManagersService.AUTO_TYPE } => ("gear", world.Texts.Get("AUTO_MANAGER_DESC", Sheet)),
        { id: ManagersService.TREE_HOUSE_ID } =>
            ("lodging", Fill("TREE_HOUSE_MANAGER_DESC", $"{zones.Find(row.id)?.Hierarchy.Children.Count}")),
        _ => (GetManagerTypeIcon(row.type), GetManagerDescription(row)),
    };

    /// <summary>What those of one type add together.</summary>
    public string GetManagersTotalDescription(IEnumerable<PaxManagerStaticModel> rows, string type) =>
        Describe(type, Sum(rows, type));

    /// <summary>Who of that type works here, and what they add together.</summary>
    public string DescribeHired(string type)
    {
        var hired = data.managers.Values.Where(row => row.type == type && managersService.HasManager(row.id)).ToList();
        return $"{string.Join(", ", hired.Select(GetManagerName))} · {GetManagersTotalDescription(hired, type)}";
    }

    /// <summary>
    /// A robot is offered only for an area that the player has looked after himself for a while. One that was built while the clock ran
    /// ahead has stood for long.
    /// </summary>
    public bool IsAutoManagerZoneUnlockedAndTimeElapsed(string documentId) =>
        zones.FindFirst<ShelterAreaZoneController>(area => area.DocumentId == documentId) is { IsBuilt: true } area
        && sessions.GetDaysSinceFirstSession() - statistics.GetInt(area.Id + PaxZonesConstants.ZONE_BUILT_DAY_SUFFIX) is var days
        && (days < 0 || days >= globals.GetInt(SHELTER_AREA_BUILT_DAYS_UNTIL_AUTOMANAGERS));

    private static float Sum(IEnumerable<PaxManagerStaticModel> rows, string type) =>
        rows.Where(row => row.type == type).Sum(row => row.value);

    private string Describe(string type, float value) => type switch
    {
        ManagersService.NO_ADS_MANAGER => world.Texts.Get("NOADS_MANAGER_DESC_SHORT", Sheet),
        ManagersService.OFFLINE_TYPE => Fill("OFFLINE_MANAGER_DESC", Whole(value)),
        ManagersService.PROFITS_TYPE => Fill("PROFITS_MANAGER_DESC", Whole(value * 100)),
        ManagersService.CAPACITY_TYPE => Fill("CAPACITY_MANAGER_DESC", Whole(value * 100)),
        ManagersService.SEASON_POINTS_TYPE => Fill("SEASON_POINTS_MANAGER_DESC", value.ToDotSeparatedOptionalDecimals(2)),
        _ => "",
    };

    private string Fill(string key, string number) => string.Format(world.Texts.Get(key, Sheet), number);

    /// <summary>Halves go to the even number.</summary>
    private static string Whole(float value) => ((int)MathF.Round(value)).ToDotSeparated("N0");
}
