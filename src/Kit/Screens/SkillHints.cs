using System.Numerics;
using Pax.Engine;
using Torvane.UI;

namespace Torvane.Pax.Economy;

/// <summary>Lets a hint move across the screen every 5 seconds. It asks the player to select a skill, or a room for the selected skill.</summary>
public sealed class MiradorSkillTooltipWidgetPool : Component, IFrame
{
    private const float SpawnDelay = 5, MovementSeconds = 8, FadeSeconds = 1, FadeOutAt = 6;

    private readonly List<Label> _tooltips = [];
    private bool _hasSkillSelected;
    private float _secondsSinceTooltip;

    public void SetData(bool hasSkillSelected)
    {
        if (_hasSkillSelected == hasSkillSelected) return;
        _hasSkillSelected = hasSkillSelected;
        _secondsSinceTooltip = 0;
        HideTooltips();
    }

    private void HideTooltips()
    {
        foreach (var tooltip in _tooltips) World.Tweens.Kill(tooltip); // The animation's OnEnd hides the tooltip.
    }

    public void OnFrame(float seconds)
    {
        _secondsSinceTooltip += seconds;
        if (_secondsSinceTooltip < SpawnDelay) return;
        _secondsSinceTooltip -= SpawnDelay;
        Spawn();
    }

    private void Spawn()
    {
        var tooltip = _tooltips.Find(known => !known.Object.ActiveSelf) ?? Add();
        tooltip.Text = World.Texts.Get(_hasSkillSelected ? "UI_USE_SKILL_ROOM" : "UI_SELECT_SKILL");
        tooltip.Object.ActiveSelf = true;
        var area = tooltip.Object.Area!;
        var windowWidth = Object.GetAbove<Canvas>()!.Object.Area!.Rect.Size.X;
        World.Tweens.FromTo(tooltip, 0, elapsed =>
        {
            var distance = 2 * area.Rect.Size.X + windowWidth;
            area.AnchoredPosition = new Vector2(-distance * elapsed / MovementSeconds, 0);
            var secondsFromInvisible = Math.Min(elapsed, FadeOutAt + FadeSeconds - elapsed);
            tooltip.Color = Theme.White.Fade(Math.Clamp(secondsFromInvisible / FadeSeconds, 0, 1));
        }, MovementSeconds, MovementSeconds).Ease(Ease.Linear).OnEnd(_ => tooltip.Object.ActiveSelf = false);
    }

    private Label Add()
    {
        var tooltip = new Layout(Object).Label("Tooltip", TextStyle.OverWorld).Size(240, 20).At(Points.Right, Points.Left);
        _tooltips.Add(tooltip);
        return tooltip;
    }
}

/// <summary>A button for a skill, with the skill's duration.</summary>
public sealed class SkillButton : ButtonBase
{
    private Label _duration = null!;

    public static SkillButton Make(Layout ui, string image, Action onClick)
    {
        var duration = ui.Label("Duration", TextStyle.Button);
        var button = ui.Button<SkillButton>("SkillButton", onClick, Tone.Blue, ui.Icon(image, 30), duration).High(68);
        button._duration = duration;
        return button;
    }

    public void SetDuration(string text) => _duration.Text = text;
}

/// <summary>Shows what a skill costs as a row of icons. The more icons there are, the closer they stand.</summary>
public class MiradorSkillCostWidgetPool : Component
{
    private const float MAX_SPACING = 14, Width = 18;

    private Arrangement _row = null!;
    private Repeated<MiradorSkillUseWidget> _uses = null!;

    public void SetData(int count)
    {
        _uses.Show(new int[count], static (use, _) => use.SetData(1));
        _row.Gap = count < 2 ? 0 : Math.Min(MAX_SPACING, (Object.Area!.Rect.Size.X - Width * count) / count - 1);
    }

    protected override void OnCreated()
    {
        _row = new Layout(Object).Row().Fill();
        _uses = new Repeated<MiradorSkillUseWidget>(_row, static (ui, _) => ui.Icon("lucky", Width).Object.Add<MiradorSkillUseWidget>());
    }
}

/// <summary>One icon in the row of a <see cref="MiradorSkillCostWidgetPool"/>, filled up to a share from 0 to 1.</summary>
public sealed class MiradorSkillUseWidget : Component
{
    public void SetData(float progress) => Object.Get<Picture>()!.Fill = progress;
}

/// <summary>Shows how many uses of a skill are left, as a row of icons.</summary>
public sealed class MiradorSkillUsesWidgetPool : MiradorSkillCostWidgetPool, IFrame
{
    /// <summary>Number of icons in the row: the skill's uses when the row was last updated. Null before the first frame.</summary>
    private int? _currentCharges;

    public SkillController? Skill { get; set; }

    public void OnFrame(float seconds)
    {
        if (Skill is null || Skill.Charges == _currentCharges) return;
        _currentCharges = Skill.Charges;
        SetData(Skill.Charges);
    }
}
