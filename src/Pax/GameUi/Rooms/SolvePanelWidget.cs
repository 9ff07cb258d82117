using Pax.Engine;
using Torvane.UI;

namespace Torvane.Pax.GameUi;

/// <summary>Shows the unmet requirements of a zone's next level, with a button that leads the player to the first of them.</summary>
public sealed class SolvePanelWidget : Component
{
    private Label _requirementText = null!;
    private ZoneController? _zone;

    [Inject] private readonly ISolveService _solveService = null!;
    [Inject] private readonly UIZonesAdapter _zones = null!;

    /// <summary>
    /// Whether the widget is in the catalogue of rooms. There the button selects the required room in the catalogue, rather than moving
    /// the camera to it.
    /// </summary>
    public bool IsInCatalogue { get; set; }

    public void SetData(PaxZoneController zone)
    {
        _zone = zone;
        _requirementText.Text = IsInCatalogue ? _zones.GetZoneDependencyTextLong(zone) : _zones.GetZoneDependencyTextShort(zone);
    }

    protected override void OnCreated() =>
        new Layout(Object).Missing(IsInCatalogue ? "CatalogueSolveButton" : "SolveButton", Solve, out _requirementText);

    private void Solve()
    {
        if (_zone is null) return;
        if (IsInCatalogue) _solveService.FocusOnZoneDependencyBuildingsMenu(_zone.model.id);
        else _solveService.FocusOnZoneDependency(_zone.model.id);
    }
}
