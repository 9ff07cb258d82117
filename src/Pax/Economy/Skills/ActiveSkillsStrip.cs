using System.Numerics;
using Pax.Engine;
using Torvane.UI;

namespace Torvane.Pax.Economy;

/// <summary>Row of the running skills over the city, the latest last. A ring around each icon shows how much of the skill is left.</summary>
public sealed class ActiveSkillsStrip : Component, IFrame
{
    private readonly List<SkillController> _running = [];
    private Repeated<ActiveSkillWidget> _widgets = null!;
    private bool _needsRefresh = true;

    [Inject] private readonly ISkillsSystem _skills = null!;

    public static Component Make(Layout ui)
    {
        var row = ui.Row().Gap(8).Size(300, 54);
        row.Object.Name = nameof(ActiveSkillsStrip);
        return row.Object.Add<ActiveSkillsStrip>(strip => strip._widgets = new Repeated<ActiveSkillWidget>(row, (parts, place) =>
        {
            var back = parts.Icon("dot", 54);
            var ground = parts.Icon("dot", 40);
            var icon = parts.Icon("", 30);
            back.Color = Theme.Ink;
            ground.Color = Theme.White;
            back.Object.Name = $"ActiveSkill_{place}";
            back.CatchesPointer = true;
            var ring = back.Object.AddChild("Left").Add<Ring>(made =>
            {
                made.Image = "dot";
                made.Color = Theme.Running;
                made.CatchesPointer = false;
            }).Inset(2);
            Layout.Put(back, ring, ground.At(Points.Middle, Points.Middle), icon.At(Points.Middle, Points.Middle));
            return back.Object.Add<ActiveSkillWidget>(made =>
            {
                made.Icon = icon;
                made.Ring = ring;
            });
        }));
    }

    public void OnFrame(float seconds)
    {
        if (_needsRefresh) ShrinkEndedThenRefresh();
        for (var i = 0; i < _running.Count; i++) _widgets[i].Ring.Fill = _running[i].RemainingEffect;
    }

    protected override void OnEnabled()
    {
        _skills.RunningSkillsChanged += RequestRefresh;
        RequestRefresh();
    }

    protected override void OnDisabled() => _skills.RunningSkillsChanged -= RequestRefresh;

    private void RequestRefresh() => _needsRefresh = true;

    private void ShrinkEndedThenRefresh()
    {
        _needsRefresh = false;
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
        _running.RemoveAll(static skill => !skill.IsActive);
        foreach (var skill in _skills.Skills)
            if (skill.IsActive && !_running.Contains(skill)) _running.Add(skill);
        _widgets.Show(_running, static (widget, skill) =>
        {
            widget.Icon.Image = skill.StaticModel.iconName;
            widget.Object.LocalScale = Vector3.One;
        });
    }

    private sealed class ActiveSkillWidget : Component
    {
        public Picture Icon { get; set; } = null!;
        public Ring Ring { get; set; } = null!;
    }
}
