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
    private int _attempt;

    protected override void DoStart()
    {
        _attempt++;
        var attempt = _attempt;
        _callGeoIp.Localize(geoData =>
        {
            if (attempt == _attempt) LogInOrRegister(attempt, geoData);
        });
    }

    protected override void DoStop() => _attempt++;

    private void LogInOrRegister(int attempt, GeoIpResult geoData)
    {
        if (_gameData.LocalUserId == "") _callUserController.Register(OnSuccess, OnFailure, geoData);
        else _callUserController.Login(OnSuccess, OnFailure, geoData);

        void OnSuccess()
        {
            if (attempt != _attempt) return;
            _messageBus.Notify(new LoginOkEvent());
            Complete();
        }

        void OnFailure(int result, int errorCode)
        {
            if (attempt == _attempt) _messageBus.Notify(new LoginErrorEvent(result, errorCode));
        }
    }
}
