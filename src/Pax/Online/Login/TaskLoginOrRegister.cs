using Pax.Engine;
using Torvane.Core;
using Torvane.Kernel;
using Task = Torvane.Core.Task;

namespace Torvane.Online;

/// <summary>
/// Logs the player in, or registers him if this computer has no account yet. If that fails, it sends <see cref="LoginErrorEvent"/>, and the
/// task doesn't end.
/// </summary>
public sealed class TaskLoginOrRegister : Task
{
    [Inject] private readonly IGameStaticModel _gameData = null!;
    [Inject] private readonly CallUserController _callUserController = null!;
    [Inject] private readonly CallGeoIp _callGeoIp = null!;
    [Inject] private readonly IMessageBusGlobalSubscriber _messageBus = null!;

    /// <summary>Number of the current attempt. Answers to earlier ones are ignored.</summary>
    private int _start;

    protected override void DoStart()
    {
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
