using System.Numerics;
using Pax.Engine;
using Torvane.UI;

namespace Torvane.Pax.Economy;

/// <summary>Over the city: the skills that run, and how much is left of each.</summary>
public sealed class ActiveSkillsStrip : FollowsWindow, IFrame
{
    private readonly List<SkillController> _running = [];
    private Repeated<ActiveSkillWidget> _widgets = null!;
    private bool _isOld = true;

    [Inject] private readonly ISkillsSystem _skills = null!;

    public static Component Make(Layout ui)
    {
        var row = ui.Row().Gap(8);
        row.Object.Name = nameof(ActiveSkillsStrip);
        return row.Object.Add<ActiveSkillsStrip>(strip => strip._widgets = new Repeated<ActiveSkillWidget>(row, (parts, place) =>
        {
            var (icon, bar) = (parts.Icon("", 40), parts.Progress("Left", "blue").High(14));
            var column = parts.Column(icon, bar).Gap(0).Wide(46);
            column.Object.Name = $"ActiveSkill_{place}";
            return column.Object.Add<ActiveSkillWidget>(made => (made.Icon, made.Bar) = (icon, bar));
        }));
    }

    public void OnFrame(float seconds)
    {
        if (_isOld) LetGo();
        for (var i = 0; i < _running.Count; i++) _widgets[i].Bar.Value = _running[i].RemainingEffect;
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        _skills.RunningSkillsChanged += MarkOld;
        MarkOld();
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        _skills.RunningSkillsChanged -= MarkOld;
    }

    protected override void Arrange() => this.Size(300, 54).At(Vector2.Zero, Vector2.Zero, IsWide ? 84 : 12, IsWide ? 16 : 106);

    private void MarkOld() => _isOld = true;

    /// <summary>What has ended shrinks away before the others move up.</summary>
    private void LetGo()
    {
        _isOld = false;
        var hasEnded = false;
        for (var i = 0; i < _running.Count; i++)
        {
            if (_running[i].IsActive) continue;
            hasEnded = true;
            _widgets[i].Object.ScaleTo(0, Theme.FadeSeconds);
        }
        World.Tweens.Sequence(this).Interval(hasEnded ? Theme.FadeSeconds : 0).Append(Refresh);
    }

    private void Refresh()
    {
        _running.Clear();
        foreach (var skill in _skills.Skills)
            if (skill.IsActive) _running.Add(skill);
        _widgets.Show(_running, static (widget, skill) =>
            (widget.Icon.Image, widget.Object.LocalScale) = (skill.StaticModel.iconName, Vector3.One));
    }

    private sealed class ActiveSkillWidget : Component
    {
        public Picture Icon { get; set; } = null!;
        public ProgressBar Bar { get; set; } = null!;
    }
}
