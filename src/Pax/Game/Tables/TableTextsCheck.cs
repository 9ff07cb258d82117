using Newtonsoft.Json.Linq;
using Pax.Engine;
using static Torvane.Globals.MiradorGlobalsConstants;

namespace Torvane.Pax.Game;

/// <summary>Every language has a text for all that the tables name.</summary>
internal sealed class TableTextsCheck : IContentCheck
{
    /// <summary>The keys that each value of a field asks for.</summary>
    private static readonly (string Table, string Field, string Sheet, Func<string, string[]> Keys)[] s_named =
    [
        ("zones", "localizationKey", "ZONES", place => [$"{place}_NAME", $"{place}_DESC"]),
        ("zones", "category", "UI", category => [$"UI_ZONE_CATEGORY_{category}"]),
        ("zones", "worker_type", "UI", worker => Enum.TryParse<eDispatcherType>(worker, out _) ? [] : [$"UI_{worker}_POST_NAME"]),
        ("improvements", "localizationKey", "IMPROVEMENTS", furniture => [$"{furniture}_NAME"]),
        ("improvements", "descriptionKey", "IMPROVEMENTS", effect => [$"{effect}_DESC"]),
        ("attributes", "localization", "ATTRIBUTES", gift => [$"{gift}_NAME", $"{gift}_DESC"]),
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

    /// <summary>Lines of which one is drawn; a global says how many there are.</summary>
    private static readonly (string Global, string Sheet, string Key)[] s_drawn =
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
        var asked = new HashSet<string>();
        foreach (var (table, field, sheet, keys) in s_named)
            foreach (var row in TablesCheck.RowsOf(report, table))
                foreach (var value in TablesCheck.TextsOf(row.Value[field]))
                    if ((string?)value is { Length: > 0 } name)
                        foreach (var key in keys(name).Where(key => asked.Add($"{sheet}/{key}")))
                            Ask(report, table, value, sheet, key);

        foreach (var (global, sheet, key) in s_drawn)
            foreach (var row in TablesCheck.RowsOf(report, "globals").Where(row => row.Name == global))
            {
                // The number of names itself is never drawn.
                var amount = ((int?)row.Value["intValue"] ?? 0) - (global == MAX_NAMES ? 1 : 0);
                for (var line = 1; line <= amount; line++)
                    Ask(report, "globals", row, sheet, string.Format(key, line.ToString("00")));
            }
    }

    private static string NameOf<T>(string number) where T : struct, Enum => Enum.Parse<T>(number).ToString();

    internal static void Ask(ContentReport report, string table, JToken at, string sheet, string key)
    {
        foreach (var language in report.Content.FilesIn("texts", "*.json"))
            if (report.Read(language) is JObject sheets && string.IsNullOrWhiteSpace((string?)sheets[sheet]?[key]))
                report.Fault($"tables/{table}.json", at, Texts.Missing(key, sheet, language));
    }
}
