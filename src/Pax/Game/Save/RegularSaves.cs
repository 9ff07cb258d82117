using Pax.Engine;
using Torvane.Core;

namespace Torvane.Pax.Game;

/// <summary>Saves what is played though nobody asks, and tells the player as long as nothing can be written.</summary>
public sealed class RegularSaves(World world, ISaveService saves, Services services)
{
    /// <summary>No more than a minute is lost when the machine goes down, the time to write it included.</summary>
    private const double SecondsBetweenSaves = 50, SecondsBetweenWarnings = 300;

    private double _lastSave, _lastWarning = double.NegativeInfinity;
    private bool _isSaved = true;

    [Inject] private readonly GameSystem _game = null!;

    public void Restart() => _lastSave = world.Clock.RealTime;

    public void Tick()
    {
        if (world.Clock.RealTime - _lastSave >= SecondsBetweenSaves) _game.SaveGame();
    }

    /// <summary>For <see cref="GameSystem.SaveGame"/>, which knows whether anything may be saved.</summary>
    internal Task<bool> Save(bool isForced)
    {
        Restart();
        var saving = AsyncTask.FromResult(false);
        world.Loop.Start(() => saving = Write(isForced));
        return saving;
    }

    private async Task<bool> Write(bool isForced)
    {
        _isSaved = await saves.Save(isForced);
        if (_isSaved) _lastWarning = double.NegativeInfinity;
        else if (_game.IsPlaying) Warn();
        return _isSaved;
    }

    /// <summary>
    /// Who plays while nothing can be written is told so all the time. If he pushes that away, it comes back after a while.
    /// </summary>
    private void Warn()
    {
        var banners = services.Resolve<NotificationsService>();
        var isTold = banners.IsTelling(this);
        if (!isTold && world.Clock.RealTime - _lastWarning < SecondsBetweenWarnings) return;
        _lastWarning = world.Clock.RealTime;
        if (!isTold) banners.EnqueueNotification(new NotificationModel(
            this, () => world.Texts.Get("NOT_SAVED_TITLE", "NOTIFICATIONS"), () => world.Texts.Get("NOT_SAVED_DESC", "NOTIFICATIONS"),
            "cabinet", () => _game.SaveGame(), () => !_isSaved, MustBeRead: true, Lasts: true, IsWarning: true));
    }
}
