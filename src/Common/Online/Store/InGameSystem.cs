using Pax.Engine;
using Torvane.Core;

namespace Torvane.Online;

public interface IInGameSystem
{
    InGameStaticModel? InGame { get; }
    PURCHASE_RESULT LastPurchaseResult { get; }
    void Purchase(InGameStaticModel inGame, string context, OnPurchase purchaseFinishedAction);
}

/// <summary>
/// Buys offers for gems. The server takes the price, and adds the goods only if they are gems, too. The game delivers all other goods.
/// </summary>
public sealed class InGameSystem(World world, IAnalyticsProvider analyticsProvider, CallFactory callFactory) : IInGameSystem
{
    public InGameStaticModel? InGame { get; private set; }
    public PURCHASE_RESULT LastPurchaseResult { get; private set; } = PURCHASE_RESULT.SUCCESS;

    public void Initialize()
    {
        if (LastPurchaseResult != PURCHASE_RESULT.IN_PROCESS) LastPurchaseResult = PURCHASE_RESULT.SUCCESS;
    }

    public void Purchase(InGameStaticModel inGame, string context, OnPurchase purchaseFinishedAction) =>
        Purchase(inGame, context, (OnInGamePurchaseEnds)(call =>
            purchaseFinishedAction(call.result == ErrorCodes.ResultOK ? PURCHASE_RESULT.SUCCESS : PURCHASE_RESULT.ERROR)));

    /// <summary>
    /// Buys an offer, and calls the callback when that has succeeded or failed. While another purchase runs, the new one fails at once.
    /// </summary>
    /// <param name="context">Name of the menu or feature, for analytics.</param>
    public void Purchase(InGameStaticModel inGame, string context, OnInGamePurchaseEnds onPurchaseEnds) => world.Loop.Start(async () =>
    {
        var call = callFactory.Create<CallInGame>();
        call.inGame = inGame.id;
        if (LastPurchaseResult == PURCHASE_RESULT.IN_PROCESS)
        {
            call.result = ErrorCodes.ResultCallError;
            onPurchaseEnds(call);
            return;
        }
        InGame = inGame;
        LastPurchaseResult = PURCHASE_RESULT.IN_PROCESS;
        var isBought = await call.TrySend();
        LastPurchaseResult = isBought ? PURCHASE_RESULT.SUCCESS : PURCHASE_RESULT.ERROR;
        if (isBought) ReportPurchase(inGame, context);
        onPurchaseEnds(call);
    });

    private void ReportPurchase(InGameStaticModel inGame, string context)
    {
        analyticsProvider.SendEvent(new DesignEvent(inGame.id, null, [context, "InGame"]));
        analyticsProvider.SendEvent(new ResourceEvent(
            ResourceEvent.EType.Substraction, context, inGame.id, inGame.amount, inGame.resource));
        analyticsProvider.SendEvent(new ResourceEvent(
            ResourceEvent.EType.Addition, context, inGame.id, inGame.amount_result, inGame.result_resource));
    }
}
