using Newtonsoft.Json.Linq;
using Pax.Engine;

namespace Torvane.Pax.Economy;

/// <summary>
/// Each skill helps, and ends: one that counts how often it helps, only if somebody tells it. Its words have no gap that nobody fills.
/// </summary>
internal sealed class SkillsCheck : IContentCheck
{
    private static readonly eSkillType[] s_counted =
        [eSkillType.GOLDEN_POOP, eSkillType.INSTANT_WORK, eSkillType.EXPRESS_DELIVERY];

    public void Run(ContentReport report)
    {
        const string file = "tables/skills.json";
        foreach (var (id, row) in report.Read(file) as JObject ?? [])
        {
            var controllerType = (string?)row!["controllerType"];
            if (!CanEnd(controllerType, (eSkillType)((int?)row["type"] ?? 0)))
                report.Fault(file, row, $"{id} must last for a time, or act at once: nobody counts how often it helps");
            foreach (var field in NeededBy(controllerType))
                if ((float?)row[field] is null or <= 0) report.Fault(file, row, $"{id} does nothing without a {field}");
        }
        foreach (var skill in TablesCheck.Load(report).skills.Values)
            foreach (var language in report.Content.FilesIn("texts", "*.json"))
                if (report.Read(language)?[UISkillAdapter.Sheet]?[UISkillAdapter.DescriptionOf(skill)] is { } text
                    && UISkillAdapter.Fill($"{text}", skill, report.World.Texts, _ => 0).Split('{', '}') is [_, var gap, ..])
                    report.Fault(language, text, $"{skill.id} can't say {{{gap}}}: {nameof(UISkillAdapter)}.cs has what it knows");
    }

    private static string[] NeededBy(string? controllerType) => controllerType switch
    {
        SkillController.TIME => ["duration", "bonus"],
        SkillController.CHARGES => ["value", "bonus"],
        _ => ["value"],
    };

    private static bool CanEnd(string? controllerType, eSkillType type) =>
        controllerType is SkillController.TIME or SkillController.INSTANT
        || controllerType == SkillController.CHARGES && s_counted.Contains(type);
}
