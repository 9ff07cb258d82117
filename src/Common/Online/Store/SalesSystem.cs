using Pax.Engine;
using Torvane.Core;
using Torvane.Core.Game.Base.Warehouses;
using Torvane.Core.Game.Funnel;

namespace Torvane.Online;

public interface ISalesSystem
{
    /// <summary>Buys the product of a sale, and calls one of the callbacks.</summary>
    void Purchase(string id, Action<CallPurchaseSale>? onSuccess, Action? onFailure);

    /// <summary>Asks the server for the player's current sales, and calls one of the callbacks.</summary>
    void Refresh(Action? onSuccess, Action? onFailure);

    /// <summary>Rebuilds the list of sales from the records that the server has sent.</summary>
    void RefreshWarehouses();
}

/// <summary>
/// Loads the products that the server offers to the player for a limited time, and sells them. This game uses it only to load them: it sells
/// them like all other products.
/// </summary>
public sealed class SalesSystem(
    World world, IWarehouse<ISale> salesWarehouse, SaleFactory saleFactory, IGameDynamicModel gameDynamicModel,
    CallFactory callFactory, InAppSystem inAppSystem, INativeInAppSystem nativeInAppSystem, IAnalyticsProvider analyticsProvider,
    UserModel userModel, FunnelSystem funnelSystem) : ISalesSystem
{
    public enum EError { NONE = 0, NATIVE_CANCELED = 2, NATIVE_ERROR = 3, SERVER_ERROR = 4 }

    private const string CURRENT_SALE = nameof(CURRENT_SALE);

    /// <summary>Why the last purchase failed, or NONE.</summary>
    public EError LastOperationError { get; private set; }

    /// <summary>
    /// The server's error code for the last refresh or failed purchase, see <see cref="ErrorCodes"/>. Each purchase first sets it to 0.
    /// </summary>
    public int LastServerErrorCode { get; private set; }

    public void Initialize() => LastOperationError = EError.NONE;

    public void RefreshWarehouses()
    {
        salesWarehouse.Clear();
        foreach (var id in gameDynamicModel.Sales)
        {
            if (gameDynamicModel.GetSale(id) is not { } record) continue;
            var sale = saleFactory();
            sale.AssociateWith(record);
            salesWarehouse.Register(id, sale);
            ReportAssignmentIfNew(id);
        }
        salesWarehouse.ResolveAllReferences();
    }

    public void Refresh(Action? onSuccess, Action? onFailure) => world.Loop.Start(async () =>
    {
        var call = callFactory.Create<CallRefreshSales>();
        var isDone = await call.TrySend();
        LastServerErrorCode = call.errorCode;
        if (isDone) RebuildSales(call.noSales);
        (isDone ? onSuccess : onFailure)?.Invoke();
    });

    public void Purchase(string id, Action<CallPurchaseSale>? onSuccess, Action? onFailure) => world.Loop.Start(async () =>
    {
        if (salesWarehouse.Find(id) is not { } sale)
        {
            onFailure?.Invoke();
            return;
        }
        LastServerErrorCode = 0;
        LastOperationError = EError.NONE;
        var call = sale.InApp is { } inApp ? await inAppSystem.Buy<CallPurchaseSale>(inApp, made => made.saleId = id) : null;
        LastOperationError = ErrorOf(call);
        if (LastOperationError == EError.SERVER_ERROR) LastServerErrorCode = call!.errorCode;
        if (LastOperationError != EError.NONE)
        {
            ReportFailure(id);
            onFailure?.Invoke();
            return;
        }
        RebuildSales(call!.noSales);
        ReportPurchase(id, call, sale.InApp!);
        onSuccess?.Invoke(call);
    });

    /// <param name="call">The answer to the purchase. Null if the sale has no product.</param>
    private static EError ErrorOf(CallPurchaseSale? call) => call switch
    {
        { result: CallInApp.Ok } => EError.NONE,
        { result: CallInApp.Cancelled } => EError.NATIVE_CANCELED,
        { WasSent: true } => EError.SERVER_ERROR,
        _ => EError.NATIVE_ERROR,
    };

    private void RebuildSales(bool hasNoneOnServer)
    {
        if (hasNoneOnServer)
            foreach (var id in gameDynamicModel.Sales.ToList()) gameDynamicModel.RemoveSale(id);
        RefreshWarehouses();
    }

    private void ReportAssignmentIfNew(string id)
    {
        if (world.Preferences.GetText(CURRENT_SALE) == id) return;
        analyticsProvider.SendEvent(new DesignEvent(id, null, ["Sales", "Assigned"]));
        world.Preferences.Set(CURRENT_SALE, id);
    }

    private void ReportPurchase(string id, CallInApp granted, InAppStaticModel inApp)
    {
        var product = nativeInAppSystem.nativeInApps.GetValueOrDefault(inApp.sku);
        analyticsProvider.SendEvent(InAppSystem.MakeBusinessEvent(granted, inApp, product, "SALE"));
        analyticsProvider.SendEvent(new DesignEvent(id, null, ["Sales", funnelSystem.FunnelId, "Purchased"]));
        for (var i = 0; i < inApp.GetResourcesCount(); i++)
            analyticsProvider.SendEvent(new ResourceEvent(
                ResourceEvent.EType.Addition, inApp.code, inApp.id, inApp.GetResourceAmount(i), inApp.GetResourceType(i) ?? ""));
    }

    private void ReportFailure(string id)
    {
        if (LastOperationError == EError.NATIVE_CANCELED)
        {
            analyticsProvider.SendEvent(new DesignEvent(id, null, ["Sales", "Canceled"]));
            if (userModel.funnel >= 0)
                analyticsProvider.SendEvent(new DesignEvent(id, null, ["Sales", funnelSystem.FunnelId, "Canceled"]));
            return;
        }
        analyticsProvider.SendEvent(new ErrorEvent(
            $"SALE_ERROR_{LastOperationError}",
            LastOperationError == EError.NATIVE_ERROR ? ErrorEvent.ESeverity.Info : ErrorEvent.ESeverity.Error,
            $"Failed to purchase sale with error {LastOperationError}"));
    }
}
