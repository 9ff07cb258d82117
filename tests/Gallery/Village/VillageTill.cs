using Pax.Engine;
using Torvane.Core.Game.Utils;
using Torvane.Currency;
using Torvane.Online;

namespace Pax.Gallery;

/// <summary>The money of the village. Each hour of game time it collects what guests have paid, and buys an upgrade of a zone if possible.</summary>
internal sealed class VillageTill : ITimeProvider, ITimeEventsListener, ICurrencyEventListener
{
    private const double UpgradePrice = 12, ShellsAtStart = 6;

    private readonly World _world;
    private readonly CurrencyController _shells;

    [Inject] private readonly IZonesSystem _zones = null!;

    public VillageTill(StatisticsSystem statistics, IAnalyticsProvider analytics, World world)
    {
        _world = world;
        _shells = new CurrencyController("shell", statistics, analytics, world, this);
        _shells.SetSendAnalytics(false);
        _shells.SetAmount(ShellsAtStart);
    }

    public event Action? Earned;

    public double Shells => _shells.GetAmount();
    public int Time => (int)_world.Clock.Time;

    /// <summary>Pays an amount that is collected at the next full hour.</summary>
    public void LeaveOnTable(double shells) => _shells.SetAmountPending(_shells.GetAmountPending() + shells);

    public void OnGameHourElapsed(int unifiedTime)
    {
        if (_shells.GetAmountPending() > 0) _shells.AddAmount(_shells.GetAmountPending());
        _shells.SetAmountPending(0);
        var zone = _zones.FindFirst(static zone => zone.Build is { CanLevelUp: true, IsBuilding: false });
        if (zone is null) return;
        var view = (ZoneView)zone.baseView!;
        var isNew = zone.model.level == ZoneModel.NOT_BUILT_LEVEL;
        var hasPaid = _shells.SpendAmount(UpgradePrice);
        if (hasPaid)
        {
            if (isNew) view.HidePlaceholder();
            zone.Build.LevelUp();
        }
        else if (isNew) view.ShowPlaceholder();
    }

    /// <summary>Sets the money to 0 at midnight.</summary>
    public void OnGameDayElapsed(int unifiedTime) => _shells.ResetCurrency();

    public void OnGameMinuteElapsed(int unifiedTime) { }

    public void OnAmountAdded(double delta, double total, string currencyType, string tag) => Earned?.Invoke();
    public void OnAmountSpent(double delta, double total, string currencyType, string tag) { }
}
