using Autofac;
using Torvane.Online;

namespace Torvane.Core.Gachas;

public delegate void OnSpinSuccess(GachaPrizesModel[] prizes);
public delegate void OnSpinError(int errorCode);

/// <summary>Lets the player take part in prize draws. The server chooses the prizes and takes the price from the player.</summary>
public sealed class GachaSpinSystem(IGameStaticModel gameStaticModel, ServerTimeController serverTime, UserController user, CallFactory calls)
{
    public void LaunchSpin(string spinId, OnSpinSuccess? onSuccess, OnSpinError? onError)
    {
        if (FindError(spinId) is { } error)
        {
            onError?.Invoke(error);
            return;
        }
        var call = calls.Create<CallSpinLaunch>();
        call.spin = spinId;
        call.Call(_ => onSuccess?.Invoke(call.prizes), _ => onError?.Invoke(ErrorCodes.ResultCallError));
    }

    /// <summary>Returns the error code that explains why the player can't start this draw now, or null if he can.</summary>
    private int? FindError(string spinId)
    {
        var now = serverTime.GetServerTime();
        return gameStaticModel.GetGachaSpin(spinId) switch
        {
            null => ErrorCodes.SpinNotFound,
            { active: false } => ErrorCodes.SpinNotActive,
            var spin when now < spin.start_date || now >= spin.end_date => ErrorCodes.SpinInvalidDate,
            var spin when user.GetResourceAmount(spin.resource) < spin.amount => ErrorCodes.SpinNotEnoughResources,
            _ => null,
        };
    }
}

public sealed class DIGachaInstaller : Module
{
    protected override void Load(ContainerBuilder builder) => builder.RegisterType<GachaSpinSystem>().SingleInstance();
}
