using Pax.Engine;

namespace Torvane.Zones;

/// <summary>A room or a place of service in the city. The parts that it is made of look after one aspect each.</summary>
public class ZoneController(ZoneModel model)
{
    [Inject] private readonly Func<ZoneController, ZoneBuildSubController> _makeBuild = null!;
    [Inject] private readonly Func<ZoneController, ZoneSlotsSubController> _makeSlots = null!;
    [Inject] private readonly Func<ZoneController, ZoneTimedJobsSubController> _makeTimedJobs = null!;

    public readonly ZoneModel model = model;

    public ZoneBuildSubController Build { get; private set; } = null!;
    public ZoneHierarchySubController Hierarchy { get; private set; } = null!;
    public ZoneSlotsSubController Slots { get; private set; } = null!;
    public ZoneTimedJobsSubController TimedJobs { get; private set; } = null!;
    public IZoneView? baseView { get; private set; }
    public bool IsDisposed { get; private set; }

    /// <summary>A zone in a room that isn't built isn't either, whatever its level.</summary>
    public bool IsBuilt => model.level > ZoneModel.NOT_BUILT_LEVEL && IsParentBuilt;
    public bool IsParentBuilt => Hierarchy.ParentZone?.IsBuilt ?? true;
    public bool IsAtMaxLevel => model.level >= model.template.maxLevel;

    /// <summary>How far the zone and all below it have grown, from 0 to 1.</summary>
    public float ZoneProgress => GetZoneProgress(0);

    public virtual void Initialize()
    {
        Build = _makeBuild(this);
        Hierarchy = new ZoneHierarchySubController(this);
        Slots = _makeSlots(this);
        TimedJobs = _makeTimedJobs(this);
    }

    public virtual void Dispose()
    {
        IsDisposed = true;
        Build.Dispose();
    }

    public virtual void Tick(float deltaTime) => Build.Tick(deltaTime);

    public int GetCurrentHierarchyLevel()
    {
        var level = model.level;
        foreach (var child in Hierarchy.Children) level += child.GetCurrentHierarchyLevel();
        return level;
    }

    public int GetMaxHierarchyLevel()
    {
        var level = model.template.maxLevel;
        foreach (var child in Hierarchy.Children) level += child.GetMaxHierarchyLevel();
        return level;
    }

    public float GetZoneProgress(int addedLevels)
    {
        var level = GetCurrentHierarchyLevel() + addedLevels;
        var max = GetMaxHierarchyLevel();
        return level < max ? (float)level / max : 1;
    }

    public void Load(ZoneSaveModel record)
    {
        model.level = record.level;
        Build.Load(record.buildJob);
        LoadInternal(record);
        if (!model.template.manualLoad) ShowViewCurrentLevel();
    }

    public ZoneSaveModel Save()
    {
        var record = SaveInternal();
        record.id = model.id;
        record.templateId = model.template.id;
        record.level = model.level;
        record.buildJob = Build.Save();
        return record;
    }

    public void BindView(IZoneView view)
    {
        baseView = view;
        view.SetVisualOverrides(model.template.visualLevels);
        Slots.BindView(view);
        BindViewInternal(view);
        if (!model.template.manualLoad) ShowViewCurrentLevel();
    }

    public void UnbindView()
    {
        baseView = null;
        Slots.UnbindView();
        UnbindViewInternal();
    }

    public virtual void ShowViewCurrentLevel()
    {
        if (IsBuilt)
        {
            baseView?.ShowLevel(model.level);
            foreach (var child in Hierarchy.Children) child.ShowViewCurrentLevel();
            RefreshZoneLogic();
        }
        else if (Build.IsBuilding)
        {
            baseView?.ShowBuilding();
            RefreshZoneLogic();
        }
        else if (IsParentBuilt) baseView?.ShowLevel(ZoneModel.NOT_BUILT_LEVEL);
    }

    public void RefreshZoneLogic()
    {
        Slots.RefreshSlots();
        RefreshZoneLogicInternal();
    }

    protected virtual void LoadInternal(ZoneSaveModel record) { }
    protected virtual ZoneSaveModel SaveInternal() => new();
    protected virtual void BindViewInternal(IZoneView view) { }
    protected virtual void UnbindViewInternal() { }
    protected virtual void RefreshZoneLogicInternal() { }
}
