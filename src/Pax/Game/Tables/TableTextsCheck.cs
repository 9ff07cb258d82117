using Newtonsoft.Json.Linq;
using Pax.Engine;
using static Torvane.Globals.MiradorGlobalsConstants;

namespace Torvane.Pax.Game;

/// <summary>Checks that every language has the texts that the tables need, such as the name and the description of each room.</summary>
internal sealed class TableTextsCheck : IContentCheck
{
    /// <summary>
    /// Columns whose values need texts. Keys returns the keys of these texts for a value, and Sheet is the sheet that must contain them.
    /// </summary>
    private static readonly (string Table, string Column, string Sheet, Func<string, string[]> Keys)[] s_textsOfCells =
    [
        ("zones", "localizationKey", "ZONES", place => [$"{place}_NAME", $"{place}_DESC"]),
        ("zones", "category", "UI", category => [$"UI_ZONE_CATEGORY_{category}"]),
        ("zones", "worker_type", "UI", worker => Enum.TryParse<eDispatcherType>(worker, out _) ? [] : [$"UI_{worker}_POST_NAME"]),
        ("improvements", "localizationKey", "IMPROVEMENTS", furniture => [$"{furniture}_NAME"]),
        ("improvements", "descriptionKey", "IMPROVEMENTS", effect => [$"{effect}_DESC"]),
        ("attributes", "localization", "ATTRIBUTES", talent => [$"{talent}_NAME", $"{talent}_DESC"]),
        ("attributes", "rarity", "UI", rarity => [$"UI_LAWYER_RARITY_{NameOf<eRarity>(rarity)}"]),
        ("spins", "rarity", "UI", rarity => [$"UI_GACHA_TITLE_{NameOf<eRarity>(rarity)}"]),
        ("spins", "rarity", "UI", rarity => [$"UI_LAWYER_GACHA_MENU_TITLE_{NameOf<eRarity>(rarity)}"]),
        ("investigations", "id", "INVESTIGATIONS", research => [$"IN_{research}_NAME", $"IN_{research}_DESC"]),
        ("investigations", "subtype", "UI", subject => [$"UI_INVESTIGATION_GROUP_{subject}_NAME"]),
        ("reputationUpgrades", "name", "REPUTATION", key => [key]),
        ("reputationUpgrades", "description", "REPUTATION", key => [key]),
        ("quests", "description", "QUEST", key => [key]),
        ("achievements", "description", "QUEST", key => [key]),
        ("pets", "type", "PETS", type => [$"PET_{NameOf<ePetType>(type)}_CATEGORY"]),
        ("pets", "breed", "PETS", breed => [$"PET_BREED_{NameOf<ePetBreed>(breed)}_NAME"]),
        ("pets", "skin_id", "PETS", coat => [$"PET_SKIN_{coat}"]),
        ("petTags", "id", "TAGS", tag => [$"{tag}_NAME"]),
        ("skills", "localizationKey", "SKILLS", skill => [$"SK_{skill}_NAME", $"SK_{skill}_DESC"]),
        ("managers", "id", "MANAGERS", helper => [$"MN_{helper}_NAME", $"MN_{helper}_PREFIX", $"MN_{helper}_QUOTE"]),
        ("managers", "type", "MANAGERS", type => type switch
        {
            "NO_ADS" => ["NOADS_MANAGER_DESC_SHORT"],
            "Profits" or "Capacity" or "Offline" or "Auto" => [$"{type.ToUpperInvariant()}_MANAGER_DESC"],
            _ => [],
        }),
        ("managers", "gender", "UI", gender => [$"UI_HIRED_{gender}"]),
        ("inApps", "id", "MANAGERS", pack => pack.EndsWith("_pack") ? [$"PACK_{pack.ToUpperInvariant()}_NAME"] : []),
        ("inApps", "featured", "UI", label => [$"UI_{label}"]),
        ("salesInfo", "id", "MANAGERS", pack => [$"PACK_{pack.ToUpperInvariant()}_NAME"]),
        ("salesInfo", "localizationKey", "SALES", sale => [$"SL_{sale.ToUpperInvariant()}_TITLE", $"SL_{sale}_TAG"]),
        ("salesInfo", "managersTitleKey", "SALES", title => [title]),
        ("tabbitOffers", "externalId", "DIALOG", offer => [$"DIALOG_{offer.ToUpperInvariant()}"]),
        ("emergencies", "localization_prefix", "EMERGENCIES", trouble => [$"{trouble}_TITLE", $"{trouble}_DESC"]),
        ("emergencies", "room", "UI", trouble => [$"UI_MARKETING_PROCEDURE_{trouble}"]),
        ("globals", "stringValue", "UI", chance => [$"UI_DRAFT_PROBABILITY_{chance}"]),
    ];

    /// <summary>
    /// Numbered texts, of which the game picks one at random. Global is the key in the table `globals` that says how many there are.
    /// </summary>
    private static readonly (string Global, string Sheet, string KeyFormat)[] s_numberedTexts =
    [
        (EV_ASK_MORE_SALARY_DIALOGUE_AMOUNT, "EVENTS", DIALOGUE_MODESALARY_FORMAT),
        (EV_COUNTEROFFER_SALARY_DIALOGUE_AMOUNT, "EVENTS", DIALOGUE_COUNTEROFFER_FORMAT),
        (EV_ACCEPT_SALARY_DIALOGUE_AMOUNT, "EVENTS", DIALOGUE_ACCEPT_FORMAT),
        (EV_REJECT_SALARY_DIALOGUE_AMOUNT, "EVENTS", DIALOGUE_REJECT_FORMAT),
        (EV_ANGRY_DIALOGUE_AMOUNT, "EVENTS", DIALOGUE_ANGRY_FORMAT),
        (EV_GAIN_ATTRIBUTE_DIALOGUE_AMOUNT, "EVENTS", NEW_ATTRIBUTE_FORMAT),
        (EV_LOSE_ATTRIBUTE_DIALOGUE_AMOUNT, "EVENTS", LOST_ATTRIBUTE_FORMAT),
        (MAX_NAMES, "EMPLOYEES", "EM_FEMALE_NAME_{0}"),
        (MAX_NAMES, "EMPLOYEES", "EM_MALE_NAME_{0}"),
    ];

    public void Run(ContentReport report)
    {
        var checkedKeys = new HashSet<string>();
        foreach (var (table, column, sheet, keysOf) in s_textsOfCells)
            foreach (var row in report.RowsOf(table))
                foreach (var value in ContentTables.ValuesIn(row.Value[column]))
                {
                    if ((string?)value is not { Length: > 0 } name) continue;
                    foreach (var key in keysOf(name))
                        if (checkedKeys.Add($"{sheet}/{key}")) CheckText(report, table, value, sheet, key);
                }
        foreach (var (global, sheet, keyFormat) in s_numberedTexts)
            foreach (var row in report.RowsOf("globals").Where(row => row.Name == global)) CheckNumbered(report, row, sheet, keyFormat);
    }

    private static void CheckNumbered(ContentReport report, JProperty global, string sheet, string keyFormat)
    {
        if (global.Value["intValue"] is not { } count) return;
        var last = global.Name == MAX_NAMES ? (int)count - 1 : (int)count; // Names end at MAX_NAMES − 1.
        for (var number = 1; number <= last; number++)
            CheckText(report, "globals", count, sheet, string.Format(keyFormat, number.ToString("00")));
    }

    /// <summary>Returns the name of an enum's member, which the table gives by its name or its number.</summary>
    private static string NameOf<T>(string member) where T : struct, Enum => Enum.Parse<T>(member, ignoreCase: true).ToString();

    /// <summary>Reports each language whose sheet lacks the text with this key.</summary>
    /// <param name="value">The cell of the table that needs the text.</param>
    internal static void CheckText(ContentReport report, string table, JToken value, string sheet, string key)
    {
        foreach (var language in report.Content.FilesIn("texts", "*.json"))
            if (report.Read(language) is JObject sheets && string.IsNullOrWhiteSpace((string?)sheets[sheet]?[key]))
                report.FaultOfMissing(table, value, Texts.Missing(key, sheet, language));
    }
}
