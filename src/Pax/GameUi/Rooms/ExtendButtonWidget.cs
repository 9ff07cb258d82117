using Pax.Engine;
using Torvane.Core.Game.Utils.ExtensionMethods;
using Torvane.UI;

namespace Torvane.Pax.GameUi;

/// <summary>Builds a zone, or raises it by a level. It can be pressed once all is there that the level asks for.</summary>
public sealed class ExtendButtonWidget : Component
{
    private BuyButton _extendButton = null!;
    private Label _timeLabel = null!;
    private PaxZoneController? _zone;

    [Inject] private readonly UIZonesAdapter _zones = null!;

    /// <summary>A guide looks for the button of the room's own menu by this name, so elsewhere it needs another one.</summary>
    public string ButtonName { get; set; } = "LevelUpButton";

    /// <summary>The most parts of the time that are written; −1 for all.</summary>
    public int TimeUnits { get; set; } = 2;

    /// <summary>Below the button, unless whoever is around it writes the time.</summary>
    public bool HasTimeBelow { get; set; } = true;

    /// <summary>How long it takes; empty if it is done at once.</summary>
    public string Time { get; private set; } = "";

    /// <summary>After a press, whether anything came of it or not.</summary>
    public Action? OnExtendButtonClicked { get; set; }

    public void SetData(PaxZoneController zone)
    {
        _zone = zone;
        _extendButton.Heading?.Localize(zone.IsBuilt ? "UI_UPGRADE" : "UI_BUILD");
        _extendButton.SetPrice(zone.NextCost);
        _extendButton.ForceDisable =
            zone.Build.IsBuilding || !_zones.CanShowLevelUp(zone) || !_zones.AreZoneDependenciesMet(zone);
        var seconds = zone.BuildDurationUnscaled;
        Time = seconds <= 0 ? ""
            : $"<sprite name=clock> {seconds.ToShortReadableTime(World.Texts, TimeUnits, TIME_UNIT.SECOND, TIME_UNIT.DAY)}";
        _timeLabel.Object.ActiveSelf = HasTimeBelow && seconds > 0;
        _timeLabel.Text = Time;
    }

    protected override void OnCreated()
    {
        var ui = new Layout(Object);
        _extendButton = ui.Buy(ButtonName, Extend, key: "UI_UPGRADE");
        _timeLabel = ui.Label("Time", TextStyle.Caption);
    }

    private void Extend()
    {
        if (_zone is null) return;
        _zones.LevelUpZone(_zone);
        OnExtendButtonClicked?.Invoke();
    }
}
