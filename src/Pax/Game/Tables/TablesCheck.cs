using Newtonsoft.Json.Linq;
using Pax.Engine;
using torvane.json;
using Torvane.Online;

namespace Torvane.Pax.Game;

/// <summary>The tables hold every global that the game asks for, and name only what exists.</summary>
internal sealed class TablesCheck : IContentCheck
{
    /// <summary>
    /// Where a table names something by id. Known are the rows of the tables, or what their field holds, and the kinds of vans;
    /// several are parted by a bar.
    /// </summary>
    private static readonly (string Table, string Field, string Known)[] s_references =
    [
        ("zones", "zonesRequired", "zones"),
        ("zones", "investigationsRequired", "investigations"),
        ("zones", "improvementTiers", "improvementTiers"),
        ("zones", "procedureType", "treatments"),
        ("zones", "worker_type", $"people|{nameof(eDispatcherType)}"),
        ("improvementTiers", "improvements", "improvements"),
        ("improvements", "requiredInvestigationId", "investigations"),
        ("improvements", "extraData", "zones.zoneType|zones.documentId"),
        ("investigations", "parentId", "investigations"),
        ("investigations", "zonesRequired", "zones"),
        ("attributes", "zoneRequired", "zones"),
        ("attributes", "related", "attributes"),
        ("skills", "zoneTypes", "zones.zoneType"),
        ("salesInfo", "id", "inApps"),
        ("salesInfo", "prizes", "skills"),
        ("questGroups", "quests", "quests"),
        ("inApps", "managers", "managers"),
        ("inApps", "relatedInAppID", "inApps"),
        ("pets", "rescue_required_investigation_id", "investigations"),
        ("pets", "rescue_required_zone_id", "zones"),
        ("treatmentGroups", "treatmentConfigs", "treatmentConfigs"),
        ("treatmentConfigs", "treatmentId", "treatments"),
        ("treatmentConfigs", "materialIds", "zones.documentId"),
        ("procedures", "elementIds", "zones.documentId"),
        ("portraitPieces", "categoryId", "portraitPieceCategories"),
        ("tabbitOfferGroups", "deckId", "decks"),
        ("tabbitOffers", "externalId", "inApps|inGames"),
        ("emergencies", "reward_ids", "emergencyRewards"),
        ("emergenciesGroups", "emergencies", "emergencies"),
        ("seasons", "case_id", "cases"),
        ("seasons", "client_id", "people"),
        ("seasons", "in_app", "inApps"),
        ("seasons", "manager_in_app", "inApps"),
        ("seasons", "pack_in_app", "inApps"),
        ("seasons", "required_zone", "zones"),
        ("seasons", "emergencies_group", "emergenciesGroups"),
    ];

    /// <summary>Rows that players meet only through another table.</summary>
    private static readonly (string Table, string Owner)[] s_owned =
        [("quests", "questGroups"), ("improvements", "improvementTiers"), ("improvementTiers", "zones")];

    /// <summary>Where a table names a deck, and the rows that say what the cards of that deck mean.</summary>
    private static readonly (string Table, string Field, string Cards)[] s_decks =
    [
        ("rescueDurationConfigs", "deck_id", "rescueDurations.card_id"),
        ("rescueRestockConfigs", "deck_id", "rescueRestocks.card_id"),
        ("shelterRequirementConfigs", "deckId", "shelterRequirements.cardId"),
        ("adoptionPetitionConfigs", "deckId", "adoptionPetitions.cardId"),
        ("adoptionRestockConfigs", "deckId", "adoptionRestocks.cardId"),
    ];

    public void Run(ContentReport report)
    {
        foreach (var file in report.Content.FilesIn("tables", "*.json"))
            if (report.Read(file) is not null)
            {
                CheckIdsAndLevels(report, file);
                CheckColumns(report, file);
                CheckPicturesAndBonuses(report, file);
            }
        CheckGlobals(report);
        CheckTypes(report, "zones", PaxZoneControllerFactory.Types);
        CheckTypes(report, "people", PaxPeopleFactory.Types);
        foreach (var (table, field, known) in s_references) CheckReferences(report, table, field, known);
        foreach (var (table, owner) in s_owned) CheckOwned(report, table, owner);
        foreach (var (table, field, cards) in s_decks)
        {
            CheckReferences(report, table, field, "decks");
            var decks = RowsOf(report, table).SelectMany(row => TextsOf(row.Value[field]))
                .Select(deck => (string?)deck).ToHashSet();
            CheckReferences(report, "decks", "cards", cards, deck => decks.Contains(deck.Name));
        }
    }

    private static void CheckIdsAndLevels(ContentReport report, string file)
    {
        foreach (var row in RowsOf(report, Path.GetFileNameWithoutExtension(file)))
        {
            if (row.Value is not JObject fields) continue;
            if ((string?)fields["id"] is { } id && id != row.Name) report.Fault(file, row, $"{row.Name} calls itself {id}");
            if ((int?)fields["maxLevel"] is <= 0 and var level) report.Fault(file, row, $"Nobody can get {row.Name}: its maxLevel is {level}");
        }
    }

    private static void CheckColumns(ContentReport report, string file)
    {
        var rows = RowsOf(report, Path.GetFileNameWithoutExtension(file)).Where(row => row.Value is JObject).ToList();
        CheckAlike(report, file, rows);
        foreach (var alike in rows.GroupBy(row => (string?)row.Value["controllerType"])) CheckAlike(report, file, [.. alike]);
    }

    /// <summary>
    /// What all others have is needed: whoever lacks it would go on with a price of 0, or without a name. Of a larger table several
    /// rows may be new at once.
    /// </summary>
    private static void CheckAlike(ContentReport report, string file, List<JProperty> rows)
    {
        const int fewestRows = 4, rowsForOneMore = 50;
        if (rows.Count < fewestRows) return;
        foreach (var (column, holders) in rows.SelectMany(row => ((JObject)row.Value).Properties()).CountBy(field => field.Name))
            if (rows.Count - holders <= 1 + rows.Count / rowsForOneMore)
                foreach (var row in rows.Where(row => row.Value[column] is null))
                    report.Fault(file, row, $"{row.Name} lacks {column}, which all others like it have");
    }

    /// <summary>The pictures and bonuses that any table names. What a field holds is told by the field's own name.</summary>
    private static void CheckPicturesAndBonuses(ContentReport report, string file)
    {
        var named = from row in RowsOf(report, Path.GetFileNameWithoutExtension(file))
                    from field in (row.Value as JObject)?.Properties() ?? []
                    from value in TextsOf(field.Value)
                    where value.Type == JTokenType.String && (string?)value != ""
                    select (Row: row.Name, Field: field.Name, Value: value);
        foreach (var (row, field, value) in named)
            if (FindMissing(report, row, field, (string)value!) is { } what) report.Fault(file, value, what);
    }

    /// <summary>Whatever is called an icon is a picture; a prefix only begins the name of one.</summary>
    private static string? FindMissing(ContentReport report, string row, string field, string name) => field switch
    {
        "statisticId" => BonusNames.Parse(name) != eBonusType.UNKNOWN ? null
            : $"{row} has the unknown {field} {name}: it is missing in {nameof(eBonusType)}",
        _ when !field.Contains("icon", StringComparison.OrdinalIgnoreCase) || field.EndsWith("Prefix") => null,
        _ => report.LacksPicture(name) ? Pictures.Missing(name) : null,
    };

    private static void CheckTypes(ContentReport report, string table, IReadOnlyCollection<string> known)
    {
        foreach (var row in RowsOf(report, table))
            if (row.Value["controllerType"] is { } type && (string?)type is { Length: > 0 } name && !known.Contains(name))
                report.Fault($"tables/{table}.json", type, $"{row.Name} has the unknown controllerType {name}");
    }

    private static void CheckGlobals(ContentReport report)
    {
        var globals = IdsOf(report, "globals");
        if (globals.Count == 0) return;
        var keys = typeof(MiradorGlobalsConstants).GetFields()
            .Where(field => (string?)field.GetValue(null) == field.Name).Select(field => field.Name);
        var salaries = Enum.GetNames<eRarity>().Where(rarity => rarity != nameof(eRarity.TRAINING))
            .Select(rarity => rarity + MiradorGlobalsConstants.RARITY_SALARY_MULTIPLIER_SUFFIX);
        var prices = RowsOf(report, "zones").Where(zone => (string?)zone.Value["controllerType"] == "ShopStand")
            .Select(stand => string.Format(MiradorGlobalsConstants.SHOP_BASE_PRICE_FORMAT, stand.Value["documentId"]));
        foreach (var key in keys.Concat(salaries).Concat(prices))
            if (!globals.Contains(key)) report.Fault("tables/globals.json", $"The game reads {key}, which is missing");
    }

    private static void CheckReferences(
        ContentReport report, string table, string field, string known, Func<JProperty, bool>? isMeant = null)
    {
        HashSet<string>? ids = null;
        foreach (var row in RowsOf(report, table).Where(isMeant ?? (_ => true)))
            foreach (var name in TextsOf(row.Value[field]))
                if ((string?)name is { Length: > 0 } id && !(ids ??= IdsOf(report, known)).Contains(id))
                    report.Fault($"tables/{table}.json", name, $"{row.Name} has the unknown {field} {id}");
    }

    private static void CheckOwned(ContentReport report, string table, string owner)
    {
        var owned = IdsOf(report, $"{owner}.{table}");
        foreach (var row in RowsOf(report, table))
            if (!owned.Contains(row.Name))
                report.Fault($"tables/{table}.json", row, $"No row of {owner}.json has {row.Name}, so nobody meets it");
        foreach (var row in RowsOf(report, owner))
            foreach (var again in TextsOf(row.Value[table]).GroupBy(id => (string?)id).SelectMany(same => same.Skip(1)))
                report.Fault($"tables/{owner}.json", again, $"{row.Name} has {again} twice");
    }

    private static HashSet<string> IdsOf(ContentReport report, string known)
    {
        var ids = new HashSet<string>();
        foreach (var source in known.Split('|'))
        {
            if (source == nameof(eDispatcherType))
            {
                ids.UnionWith(Enum.GetNames<eDispatcherType>());
                continue;
            }
            var parts = source.Split('.');
            foreach (var row in RowsOf(report, parts[0]))
                if (parts.Length == 1) ids.Add(row.Name);
                else ids.UnionWith(TextsOf(row.Value[parts[1]]).Select(text => (string?)text ?? ""));
        }
        return ids;
    }

    /// <summary>All tables, as the game has them.</summary>
    internal static PaxGameStaticModel Load(ContentReport report)
    {
        var json = new JsonSystem();
        var tables = new PaxGameStaticModel(report.World, json, new SilentAnalytics());
        foreach (var file in report.Content.FilesIn("tables", "*.json"))
            json.PopulateObject($"{{\"{Path.GetFileNameWithoutExtension(file)}\":{report.Content.ReadText(file)}}}", tables);
        return tables;
    }

    internal static IEnumerable<JProperty> RowsOf(ContentReport report, string table) =>
        report.Read($"tables/{table}.json") is JObject rows ? rows.Properties() : [];

    internal static IEnumerable<JToken> TextsOf(JToken? field) => field switch
    {
        null => [],
        JArray list => list,
        _ => [field],
    };
}
