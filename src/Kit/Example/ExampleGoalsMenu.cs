using Pax.Engine;
using Torvane.Core;
using Torvane.Core.Game.Base.Systems;
using Torvane.Core.Game.Base.Warehouses;
using Torvane.UI;

namespace Torvane.Kit.Example;

/// <summary>Menu with the player's goals and his progress. Pressing a goal that is reached claims its reward.</summary>
public sealed class ExampleGoalsMenu : Menu
{
    private Repeated<GoalButton> _goals = null!;

    [Inject] private readonly QuestsSystem _questsSystem = null!;
    [Inject] private readonly IWarehouse<QuestGroup> _groups = null!;

    protected override void Compose(Layout ui)
    {
        var list = ui.List("Goals").High(400);
        _goals = new(list.Content!, (parts, _) => GoalButton.Make(parts, Claim));
        ExampleParts.Popup(ui, "Goals", "star", list);
    }

    protected override void PreShow() => Refresh();

    private void Refresh() => _goals.Show(
        [.. _groups.Where(_questsSystem.IsGroupAvailable).SelectMany(group => group.Quests.Values, (group, quest) => (group, quest))],
        (button, goal) => button.Show(goal.group, goal.quest, ProgressOf(goal.quest), _questsSystem.CheckQuestCompletion(goal.quest)));

    private int ProgressOf(Quest quest) => _questsSystem.GetCurrentProgress(
        quest.GetCheckType(0), quest.GetContext(0), quest.GetParameter(0), quest.GetInitialValue(0));

    private void Claim(QuestGroup group, Quest quest)
    {
        _questsSystem.Claim(group, quest, null, null);
        Refresh();
    }
}

public sealed class GoalButton : Component
{
    private Label _text = null!;
    private ButtonBase _button = null!;
    private (QuestGroup Group, Quest Quest) _goal;

    public static GoalButton Make(Layout ui, Action<QuestGroup, Quest> claim)
    {
        GoalButton view = null!;
        var text = ui.Label("Text", TextStyle.SmallButton);
        var button = ui.Button<ButtonBase>("Goal", () => claim(view._goal.Group, view._goal.Quest), Tone.Green, text).High(56);
        view = button.Object.Add<GoalButton>(made =>
        {
            made._text = text;
            made._button = button;
        });
        return view;
    }

    public void Show(QuestGroup group, Quest quest, int progress, bool isMet)
    {
        Object.Name = quest.Id;
        _goal = (group, quest);
        _button.Interactable = isMet;
        _text.Text = $"{quest.Id}: {progress} of {quest.GetTargetValue(0)}";
    }
}
