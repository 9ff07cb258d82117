using Pax.Engine;
using Torvane.Core;

namespace Torvane.Online;

public interface IInAppSystem
{
    /// <summary>What was bought last.</summary>
    InAppStaticModel? InApp { get; }
    PURCHASE_RESULT LastPurchaseResult { get; }

    // Each answers once. While another purchase runs, that is an error at once.
    void Purchase(InAppStaticModel inApp, string context, OnPurchase purchaseFinishedAction);
    void Purchase(InAppStaticModel inApp, string context, OnPurchaseEnds onPurchaseEnds);
}

/// <summary>The game that is played: it brings the player what the server has granted.</summary>
public interface IOrderReceiver
{
    /// <summary>Those of the store's orders that the player still has to get, or that the store still has to close.</summary>
    IEnumerable<StoreOrder> FindMissing(IReadOnlyCollection<StoreOrder> orders);

    /// <summary>Gives the player what he paid for: once, however often it is called. True when that is on the disk.</summary>
    Task<bool> HandOver(StoreOrder order, InAppStaticModel inApp, CallInApp granted);
}

/// <summary>
/// Sells what costs real money, in four steps: paid in the store, granted by the server, handed over and saved by the game,
/// closed. An order that got stuck goes on when play begins.
/// </summary>
public sealed class InAppSystem(
    World world, IGameStaticModel data, INativeInAppSystem nativeInAppSystem, IAnalyticsProvider analyticsProvider,
    RestartManager restartManager, CallFactory callFactory, DeviceIdentifiers device) : IInAppSystem, IInjected
{
    /// <summary>Paid, but the server has yet to grant it: by product. Whoever buys the same again gets that, and doesn't pay twice.</summary>
    private readonly Dictionary<string, StoreOrder> _owed = [];
    private bool _isBuying;
    private IOrderReceiver? _receiver;

    public InAppStaticModel? InApp { get; private set; }
    public PURCHASE_RESULT LastPurchaseResult { get; private set; } = PURCHASE_RESULT.SUCCESS;

    /// <summary>What is being bought just now, from the store's question on.</summary>
    public InAppStaticModel? Wanted => LastPurchaseResult == PURCHASE_RESULT.IN_PROCESS ? InApp : null;

    /// <summary>The last purchase failed, since its order had been granted before: the player has it already.</summary>
    public bool HadItAlready { get; private set; }

    /// <summary>Set while the game is played. Orders that got stuck go on as soon as there is one.</summary>
    public IOrderReceiver? Receiver
    {
        get => _receiver;
        set
        {
            _receiver = value;
            ResumePurchases();
        }
    }

    public void Initialize()
    {
        _owed.Clear(); // The player may be another one, and the store tells anew what is open.
        if (!_isBuying) LastPurchaseResult = PURCHASE_RESULT.SUCCESS;
    }

    void IInjected.OnInjected() => nativeInAppSystem.Opened += ResumePurchases;

    public string GetIDFA() => device.GetIDFA();
    public string GetIDFV() => device.GetIDFV();

    public void Purchase(InAppStaticModel inApp, string context, OnPurchase purchaseFinishedAction) =>
        Purchase(inApp, context, (OnPurchaseEnds)(call => purchaseFinishedAction(ResultOf(call))));

    public void Purchase(InAppStaticModel inApp, string context, OnPurchaseEnds onPurchaseEnds) => world.Loop.Start(async () =>
    {
        if (_isBuying)
        {
            onPurchaseEnds(Refuse<CallInApp>(PURCHASE_RESULT.ERROR));
            return;
        }
        InApp = inApp;
        var product = nativeInAppSystem.nativeInApps.GetValueOrDefault(inApp.sku);
        if (nativeInAppSystem.areNativeInAppsLoaded)
            analyticsProvider.SendEvent(new CheckoutInitiatedEvent(
                inApp.code, inApp.id, product?.priceValue ?? 0, product?.currencyCode ?? ""));
        LastPurchaseResult = PURCHASE_RESULT.IN_PROCESS;
        var call = await Buy<CallInApp>(inApp);
        LastPurchaseResult = ResultOf(call);
        if (LastPurchaseResult == PURCHASE_RESULT.SUCCESS) Report(call, inApp, product, context);
        onPurchaseEnds(call);
    });

    /// <summary>Goes on with orders that got stuck: when play begins, or once the store has opened after that.</summary>
    public void ResumePurchases()
    {
        if (Receiver is null || !nativeInAppSystem.areNativeInAppsLoaded) return;
        foreach (var order in Receiver.FindMissing(nativeInAppSystem.Orders)) world.Loop.Start(() => Resume(order));
    }

    /// <summary>The player has paid for it, and it is still to come.</summary>
    public bool IsOwed(InAppStaticModel inApp) => _owed.ContainsKey(inApp.sku);

    public void CompletePurchase(StoreOrder order) => nativeInAppSystem.CompletePurchase(order);

    /// <summary>
    /// Goes through all four steps. If the call that comes back was never sent, its result says why the store sold nothing; otherwise it
    /// is the server's answer.
    /// </summary>
    internal async Task<T> Buy<T>(InAppStaticModel inApp, Action<T>? prepare = null) where T : CallInApp, new()
    {
        HadItAlready = false;
        if (_isBuying || restartManager.isPaying || !nativeInAppSystem.areNativeInAppsLoaded) return Refuse<T>(PURCHASE_RESULT.ERROR);
        var wasInactivityCheckDisabled = restartManager.isInactivityCheckDisabled;
        _isBuying = true;
        restartManager.isInactivityCheckDisabled = true;
        try
        {
            if (!_owed.TryGetValue(inApp.sku, out var order))
            {
                var paid = new TaskCompletionSource<PURCHASE_RESULT>();
                nativeInAppSystem.Purchase(inApp.sku, paid.SetResult);
                var result = await paid.Task;
                order = nativeInAppSystem.lastOrder;
                if (result != PURCHASE_RESULT.SUCCESS || order is null) return Refuse<T>(result);
            }

            // The game lasts until the player has got what he paid for.
            using var payment = restartManager.BeginPayment();
            var call = await Grant(order, inApp, prepare);
            HadItAlready = call is { result: not CallInApp.Ok, WasGrantedBefore: true };
            return call;
        }
        finally
        {
            _isBuying = false;
            restartManager.isInactivityCheckDisabled = wasInactivityCheckDisabled;
        }
    }

    internal static PURCHASE_RESULT ResultOf(CallInApp call) => call.result switch
    {
        CallInApp.Ok => PURCHASE_RESULT.SUCCESS,
        CallInApp.Cancelled => PURCHASE_RESULT.CANCEL,
        CallInApp.Unavailable => PURCHASE_RESULT.PURCHASING_UNAVAILABLE,
        _ => PURCHASE_RESULT.ERROR,
    };

    private T Refuse<T>(PURCHASE_RESULT reason) where T : CallInApp, new()
    {
        var call = callFactory.Create<T>();
        call.result = reason switch
        {
            PURCHASE_RESULT.CANCEL => CallInApp.Cancelled,
            PURCHASE_RESULT.PURCHASING_UNAVAILABLE => CallInApp.Unavailable,
            _ => CallInApp.Failed,
        };
        return call;
    }

    private async AsyncTask Resume(StoreOrder order)
    {
        var inApp = data.InApps.Select(data.GetInApp).FirstOrDefault(row => row?.sku == order.ProductId);
        if (inApp is null) world.Log.Warning($"Nobody knows any more what {order.ProductId} was");
        else if (nativeInAppSystem.Read(order).Receipt == "") world.Log.Warning($"Nobody can read the receipt of {order.ProductId}");
        else await Grant<CallInApp>(order, inApp);
    }

    /// <summary>
    /// All that comes after paying. The server and the game do their part only once, so an order may go through this again at any time.
    /// </summary>
    private async Task<T> Grant<T>(StoreOrder order, InAppStaticModel inApp, Action<T>? prepare = null) where T : CallInApp, new()
    {
        var call = callFactory.Create<T>();
        var (receipt, signature) = nativeInAppSystem.Read(order);
        call.Fill(inApp, nativeInAppSystem.nativeInApps.GetValueOrDefault(inApp.sku), receipt, signature, GetIDFA());
        prepare?.Invoke(call);
        call.WasSent = true;
        var isGranted = await call.Answer() || call.WasGrantedBefore;

        // What the player can have only once is what he has just paid for. Of all else he may want another one.
        if (isGranted && nativeInAppSystem.IsSoldOnce(inApp.sku)) call.result = CallInApp.Ok;
        if (isGranted) _owed.Remove(inApp.sku);
        else _owed[inApp.sku] = order;
        if (!isGranted || Receiver is not { } receiver) return call;
        world.Loop.Start(async () =>
        {
            if (await receiver.HandOver(order, inApp, call) && order.IsOpen) CompletePurchase(order);
        });
        return call;
    }

    private void Report(CallInApp granted, InAppStaticModel inApp, NativeInApp? product, string context)
    {
        analyticsProvider.SendEvent(new DesignEvent(inApp.id, null, [context, "InApp"]));
        analyticsProvider.SendEvent(MakeBusinessEvent(granted, inApp, product, context));
        for (var i = 0; i < inApp.GetResourcesCount(); i++)
            if (inApp.GetResourceAmount(i) > 0 && inApp.GetResourceType(i) is { } resource and not ("" or "-"))
                analyticsProvider.SendEvent(new ResourceEvent(
                    ResourceEvent.EType.Addition, context, inApp.id, inApp.GetResourceAmount(i), resource));
    }

    internal static BusinessEvent MakeBusinessEvent(CallInApp granted, InAppStaticModel inApp, NativeInApp? product, string screen) =>
        new(inApp.code, inApp.id, product?.priceValue ?? 0, product?.price ?? "", product?.currencyCode ?? "", screen,
            granted.Receipt, granted.Signature);
}
