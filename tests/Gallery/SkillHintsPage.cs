using Torvane.UI;

namespace Pax.Gallery;

/// <summary>
/// Shows the widgets about skills that no menu of this game has: hints that drift by, the cost of a skill, its uses that are left, and its duration.
/// </summary>
public sealed class SkillHintsPage : Menu
{
    private MiradorSkillCostWidgetPool _cost = null!;

    protected override void Compose(Layout ui)
    {
        var hints = ui.Row().High(30);
        hints.Object.Add<MiradorSkillTooltipWidgetPool>().SetData(hasSkillSelected: true);
        var skill = new SkillController(new());
        skill.Add(12);
        var button = SkillButton.Make(ui, "icon_consumable_espresso", () => { });
        button.SetDuration("5 min");
        ui.Popup(PopupPlace.Middle, "UI_SKILLS_TITLE", "speed", hints,
            ui.Panel(_cost = ui.Row().High(20).Object.Add<MiradorSkillCostWidgetPool>()),
            ui.Panel(ui.Row().High(20).Object.Add<MiradorSkillUsesWidgetPool>(uses => uses.Skill = skill)),
            button);
    }

    protected override void PreShow() => _cost.SetData(3);
}
