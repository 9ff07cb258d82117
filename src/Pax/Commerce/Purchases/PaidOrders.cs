using Autofac;
using Torvane.Core;
using Torvane.Online;

namespace Torvane.Pax.Commerce;

/// <summary>What else has to be done for a product, before its order may be closed.</summary>
public interface IOrderStep { Task<bool> Complete(InAppStaticModel inApp); }

/// <summary>Hands over what was paid in the store. It does so while the game is played.</summary>
public sealed class PaidOrders(
    HandoverService handover, PaxGameStaticModel data, InAppSystem inApps, INativeInAppSystem store, IManagerService helpers,
    IEnumerable<IOrderStep> steps) : IOrderReceiver
{
    private const string Source = "orders";

    /// <summary>To be called when play begins.</summary>
    public void Begin()
    {
        inApps.Receiver = this;
        store.Opened += BringHelpersBack;
        BringHelpersBack();
    }

    public void End()
    {
        inApps.Receiver = null;
        store.Opened -= BringHelpersBack;
    }

    /// <summary>
    /// Whom the account has paid for works here, also in a practice that began without him: nobody could buy him again. Those of a
    /// season left with it.
    /// </summary>
    public void BringHelpersBack()
    {
        if (!store.areNativeInAppsLoaded) return;
        foreach (var pack in data.inApps.Values)
            if (store.HasPurchased(pack.sku) && !inApps.IsOwed(pack))
                foreach (var helper in pack.managers)
                    if (data.GetManager(helper) is { isSeasonal: false }) helpers.HireManager(helper);
    }

    /// <summary>An open one may have been handed over before: then it is only closed.</summary>
    public IEnumerable<StoreOrder> FindMissing(IReadOnlyCollection<StoreOrder> orders)
    {
        var missing = handover.FindMissing(Source, [.. orders.Select(order => new Grant(Source, order.Id, [], order.IsOpen))]);
        return [.. orders.Where(order => order.IsOpen || missing.Exists(grant => grant.Id == order.Id))];
    }

    public async Task<bool> HandOver(StoreOrder order, InAppStaticModel inApp, CallInApp granted)
    {
        var goods = Goods.From(granted.prizes);

        // They stood in an answer that got lost.
        if (granted.WasGrantedBefore && data.GetSaleInfo(inApp.id) is { } sale)
            goods.AddRange(sale.prizes.Zip(sale.amounts, (skill, amount) => new Goods(Goods.Skill, amount, skill)));
        for (var i = 0; i < inApp.GetResourcesCount(); i++)
            if (inApp.GetResourceType(i) is { } resource && data.resources.ContainsKey(resource))
                goods.Add(new Goods(resource, inApp.GetResourceAmount(i)));
        if (inApp is PaxInAppStaticModel { managers: var staff }) goods.AddRange(staff.Select(id => new Goods(Goods.Helper, 1, id)));
        if (data.tabbitOffers.Values.Any(offer => offer.externalId == inApp.id))
            goods.Add(new Goods(Goods.Offer, 1, inApp.id) { PaidAt = order.PaidAt });
        var handingOver = handover.HandOver(new Grant(Source, order.Id, goods));
        var isComplete = true;
        foreach (var step in steps) isComplete &= await step.Complete(inApp);
        return await handingOver && isComplete;
    }
}

public sealed class PaidOrdersModule : GameModule
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<PaidOrders>().SingleInstance();
        builder.JoinGame<PaidOrders>(dispose: orders => orders.End());
    }
}
