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

    protected override void DoStart() => _callGeoIp.Localize(AfterGeoIp);

    private void AfterGeoIp(GeoIpResult geoData)
    {
        if (_gameData.LocalUserId == "") _callUserController.Register(OnLoggedIn, OnFailed, geoData);
        else _callUserController.Login(OnLoggedIn, OnFailed, geoData);
    }

    private void OnLoggedIn()
    {
        _messageBus.Notify(new LoginOkEvent());
        Complete();
    }

    private void OnFailed(int result, int errorCode) => _messageBus.Notify(new LoginErrorEvent(result, errorCode));
}
