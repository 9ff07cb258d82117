using Pax.Engine;
using Torvane.UI;

namespace Torvane.Pax.GameUi;

/// <summary>A figure of a room, what it counts, and what would come to it.</summary>
public sealed class StatDisplayer : Component
{
    public Picture Icon { get; set; } = null!;
    public Label Label { get; set; } = null!;
    public Label Title { get; set; } = null!;

    /// <param name="bonus">Empty for none.</param>
    public void Show(StatModel stat, string bonus)
    {
        (Icon.Image, Title.Text) = (stat.iconName, stat.title);
        Label.Text = bonus == "" ? stat.value : $"{stat.value} <size=14><color=#{Theme.Good.ToHex()}>{bonus}";
    }

    public static StatDisplayer Make(Layout ui, int place)
    {
        var (icon, label, title) = (ui.Icon("cases", 28), ui.Label("Value", TextStyle.CardTitle), ui.Label("Title", TextStyle.Caption));
        var card = ui.Card(icon, label, title).Wide(0).Share();
        (card.Object.Name, label.Wraps) = ($"Stat_{place}", false);
        return card.Object.Add<StatDisplayer>(stat => (stat.Icon, stat.Label, stat.Title) = (icon, label, title));
    }
}

/// <summary>The figures of a room side by side, with what the furniture that the player looks at would add to them.</summary>
public sealed class RoomStatsInfoDisplayer : Component
{
    private Repeated<StatDisplayer> _stats = null!;

    [Inject] private readonly UIZonesAdapter _zones = null!;

    /// <param name="element">The piece of furniture; empty for none.</param>
    public void SetData(BaseRoomController room, string element)
    {
        var stats = _zones.GetZoneStats(room);
        var improvement = element == "" ? null
            : room.Improvements.GetAllImprovements().FirstOrDefault(one => one.staticModel.roomElementId == element);
        var canGrow = improvement is { IsAtMaxLevel: false };
        _stats.Show(stats, (card, stat) => card.Show(stat, canGrow ? stat.elementToBonus.GetValueOrDefault(element, "") : ""));
        Object.ActiveSelf = stats.Count > 0;
    }

    protected override void OnCreated() => _stats = new Repeated<StatDisplayer>(new Layout(Object).Cards(), StatDisplayer.Make);
}
