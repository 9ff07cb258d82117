namespace Torvane.Zones;

/// <summary>Makes the model of a zone; none when the data has no such template.</summary>
public interface IZoneModelFactory { ZoneModel? Create(string id, string templateId); }

/// <summary>Makes the controller that fits a model, filled but not yet initialised.</summary>
public interface IZoneControllerFactory { ZoneController? Create(ZoneModel model); }

public interface IZonesInSceneService { IReadOnlyList<IZoneView> FindZoneViewsInScene(); }

public interface IZonesEventsListenerProxy
{
    void OnZoneClicked(ZoneController zone);
    void OnZoneBuildStarted(ZoneController zone);
    void OnZoneBuildFinished(ZoneController zone);
}

/// <summary>A zone as it stands in the scene.</summary>
public interface IZoneView
{
    string Id { get; }
    string TemplateId { get; }

    /// <summary>Its level in a new game.</summary>
    int InitialLevel { get; }
    IZoneView? ParentZoneView { get; }

    /// <summary>They change with the level that is shown.</summary>
    IReadOnlyList<ISlotView>? Slots { get; }

    void Initialize();
    void Dispose();
    void ShowLevel(int level);
    void ShowBuilding();
    void ShowBuildingForLevel(int level);
    void ShowBuildingProgress(float progress);
    void Show();
    void Hide();
    void OnUseStarted();
    void OnUseFinished();
    void SetVisualOverrides(int[] levels);
    void ClearVisualOverrides();
    void RefreshSlots();
}
