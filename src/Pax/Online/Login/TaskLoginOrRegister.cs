using Pax.Engine;
using Torvane.Core;
using Torvane.Kernel;
using Task = Torvane.Core.Task;

namespace Torvane.Online;

/// <summary>
/// Opens a session for the player of this machine, or makes a new player. When that fails it stays open, and whoever hears
/// <see cref="LoginErrorEvent"/> tells the player.
/// </summary>
public sealed class TaskLoginOrRegister : Task
{
    [Inject] private readonly IGameStaticModel _gameData = null!;
    [Inject] private readonly CallUserController _callUserController = null!;
    [Inject] private readonly CallGeoIp _callGeoIp = null!;
    [Inject] private readonly IMessageBusGlobalSubscriber _messageBus = null!;

    private int _start;

    protected override void DoStart()
    {
        // One that was given up must not log in any more.
        var start = ++_start;
        _callGeoIp.Localize(geoData =>
        {
            if (start != _start) return;
            Action<Action, Action<int, int>, GeoIpResult> enter =
                _gameData.LocalUserId == "" ? _callUserController.Register : _callUserController.Login;
            enter(() => { if (start == _start) OnLoggedIn(); },
                (result, errorCode) => { if (start == _start) OnFailed(result, errorCode); }, geoData);
        });
    }

    protected override void DoStop() => _start++;

    private void OnLoggedIn()
    {
        _messageBus.Notify(new LoginOkEvent());
        Complete();
    }

    private void OnFailed(int result, int errorCode) => _messageBus.Notify(new LoginErrorEvent(result, errorCode));
}
