using Pax.Engine;
using Torvane.Core.Game.Utils;
using Torvane.Currency;
using Torvane.Online;
using Torvane.Pax.Economy;
using Torvane.Pax.Game;
using Torvane.Zones;

namespace Pax.Gallery;

/// <summary>What guests leave on the tables is collected each hour. As soon as there is enough, a hut grows.</summary>
internal sealed class VillageTill : ITimeProvider, ITimeEventsListener, ICurrencyEventListener
{
    private const double Price = 12, FirstMorning = 6;

    private readonly World _world;
    private readonly CurrencyController _shells;

    [Inject] private readonly IZonesSystem _zones = null!;

    public VillageTill(StatisticsSystem statistics, IAnalyticsProvider analytics, World world)
    {
        _world = world;
        _shells = new CurrencyController("shell", statistics, analytics, world, this);
        _shells.SetSendAnalytics(false);
        _shells.SetAmount(FirstMorning);
    }

    public event Action? Earned;

    public double Shells => _shells.GetAmount();
    public int Time => (int)_world.Clock.Time;

    public void LeaveOnTable(double shells) => _shells.SetAmountPending(_shells.GetAmountPending() + shells);

    public void OnGameHourElapsed(int unifiedTime)
    {
        if (_shells.GetAmountPending() > 0) _shells.AddAmount(_shells.GetAmountPending());
        _shells.SetAmountPending(0);
        if (_zones.FindFirst(static zone => zone.Build is { CanLevelUp: true, IsBuilding: false }) is not { } next) return;
        var view = (ZoneView)next.baseView!;
        var isNew = next.model.level == ZoneModel.NOT_BUILT_LEVEL;
        if (_shells.SpendAmount(Price))
        {
            if (isNew) view.HidePlaceholder();
            next.Build.LevelUp();
        }
        else if (isNew) view.ShowPlaceholder();
    }

    /// <summary>What is left at midnight goes to the poor.</summary>
    public void OnGameDayElapsed(int unifiedTime) => _shells.ResetCurrency();

    public void OnGameMinuteElapsed(int unifiedTime) { }

    public void OnAmountAdded(double delta, double total, string currencyType, string tag) => Earned?.Invoke();
    public void OnAmountSpent(double delta, double total, string currencyType, string tag) { }
}
