using Pax.Engine;
using Torvane.UI;

namespace Torvane.Pax.GameUi;

/// <summary>What a zone still waits for, and the way there.</summary>
public sealed class SolvePanelWidget : Component
{
    private Label _requirementText = null!;
    private ZoneController? _zone;

    [Inject] private readonly ISolveService _solveService = null!;
    [Inject] private readonly UIZonesAdapter _zones = null!;

    /// <summary>Within the catalogue the way leads to another tile.</summary>
    public bool IsInCatalogue { get; set; }

    public void SetData(PaxZoneController zone)
    {
        _zone = zone;
        _requirementText.Text = IsInCatalogue ? _zones.GetZoneDependencyTextLong(zone) : _zones.GetZoneDependencyTextShort(zone);
    }

    protected override void OnCreated()
    {
        var ui = new Layout(Object);
        ui.Row(ui.Icon("lock", 36), _requirementText = ui.Label("Requirement", TextStyle.Body).High(GameLayout.ActionHeight).Share(),
            ui.Button<SolvableButton>(IsInCatalogue ? "CatalogueSolveButton" : "SolveButton", Solve, Tone.Blue,
                ui.Text("UI_SHOW_ME", TextStyle.Button)));
    }

    private void Solve()
    {
        if (_zone is null) return;
        if (IsInCatalogue) _solveService.FocusOnZoneDependencyBuildingsMenu(_zone.model.id);
        else _solveService.FocusOnZoneDependency(_zone.model.id);
    }
}
