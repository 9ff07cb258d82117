using Newtonsoft.Json.Linq;
using Pax.Engine;

namespace Torvane.Pax.Economy;

/// <summary>Checks that each skill has an effect and an end, and that its description has only placeholders that the game can fill.</summary>
internal sealed class SkillsCheck : IContentCheck
{
    /// <summary>Types of skills whose effects the game counts, so that a skill can end after a number of them.</summary>
    private static readonly eSkillType[] s_counted =
        [eSkillType.GOLDEN_POOP, eSkillType.INSTANT_WORK, eSkillType.EXPRESS_DELIVERY];

    public void Run(ContentReport report)
    {
        var skills = report.LoadTables().skills;
        foreach (var row in report.RowsOf("skills"))
        {
            var skill = skills[row.Name];
            CheckEffect(report, row, skill);
            CheckDescription(report, skill);
        }
    }

    private static void CheckEffect(ContentReport report, JProperty row, SkillStaticModel skill)
    {
        string[] allowed = s_counted.Contains(skill.type)
            ? [SkillController.TIME, SkillController.INSTANT, SkillController.CHARGES]
            : [SkillController.TIME, SkillController.INSTANT];
        if (!allowed.Contains(skill.controllerType))
            report.Refuse("skills", row, "controllerType", $"{string.Join(" or ", allowed)} for the type {skill.type}");
        foreach (var column in ColumnsNeededBy(skill.controllerType))
            if ((float?)row.Value[column] is null or <= 0) report.Refuse("skills", row, column, "above 0, or the skill has no effect");
    }

    private static string[] ColumnsNeededBy(string controllerType) => controllerType switch
    {
        SkillController.TIME => ["duration", "bonus"],
        SkillController.CHARGES => ["value", "bonus"],
        _ => ["value"],
    };

    private static void CheckDescription(ContentReport report, SkillStaticModel skill)
    {
        var key = UISkillAdapter.DescriptionOf(skill);
        foreach (var language in report.Content.FilesIn("texts", "*.json"))
        {
            if (report.Read(language)?[UISkillAdapter.Sheet]?[key] is not { } text) continue;
            var filled = UISkillAdapter.Fill($"{text}", skill, report.World.Texts, _ => 0);
            if (filled.Split('{', '}') is [_, var placeholder, ..])
                report.Fault(language, text, $"{key} has the placeholder {{{placeholder}}}, which {skill.id} can't fill. "
                    + $"{nameof(UISkillAdapter)}.{nameof(UISkillAdapter.Fill)} has those that it can");
        }
    }
}
