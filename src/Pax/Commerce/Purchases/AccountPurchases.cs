using Autofac;
using Pax.Engine;
using Torvane.Online;

namespace Torvane.Pax.Commerce;

/// <summary>Tells the account that the player has got what he paid for.</summary>
public sealed class CallClosePurchase() : CallBase("Purchases/Close")
{
    public string Id { set => AddParameter("id", value); }
}

/// <summary>
/// Hands over what was paid or drawn at the server and is kept by the game. The server wrote it down as it took the price, so
/// it comes however the game ends.
/// </summary>
public sealed class AccountPurchases(PaxGameDynamicModel records, HandoverService handover, CallFactory calls, SceneObject scene, World world)
{
    internal const string Source = "purchases";

    /// <summary>
    /// Hands over what the account has open: after each answer that may have brought something, and when play begins. What the
    /// player has already is only closed.
    /// </summary>
    /// <param name="paid">It comes also from a server that takes the price and notes nothing.</param>
    public void HandOver(Goods? paid = null)
    {
        var open = records.Purchases.Values.Where(purchase => purchase.is_open).ToList();
        foreach (var purchase in open) world.Loop.Start(() => HandOver(purchase));
        if (paid is not null && !open.SelectMany(purchase => GrantOf(purchase).Goods).Any(goods => (goods.Kind, goods.Id) == (paid.Kind, paid.Id)))
            handover.HandOver(paid);
    }

    /// <summary>The answer itself has brought these. If the account has noted them, too, they don't come again.</summary>
    public void TakeAsHandedOver(IEnumerable<string> ids)
    {
        handover.HandOver(ids.Select(id => new Grant(Source, id, [])));
        HandOver();
    }

    /// <summary>It was paid for lately.</summary>
    public bool HasBought(string offerId) => records.Purchases.Values.Any(purchase => purchase.in_game == offerId);

    internal IEnumerable<Grant> FindAll() => records.Purchases.Values.Select(GrantOf);

    /// <summary>A lawyer is known by her purchase, an offer by the row that was bought.</summary>
    private static Grant GrantOf(PurchaseDynamicModel purchase) => new(Source, purchase.id,
        [(purchase switch
        {
            { spin: not "" } => new Goods(Goods.Lawyer, 1, purchase.id),
            { in_game: not "" } => new Goods(Goods.Offer, 1, purchase.in_game),
            _ => Goods.FromAccount(purchase.goods) with { Wait = purchase.wait },
        }) with { PaidAt = purchase.time }], purchase.is_open);

    /// <summary>If the game has ended before the note was written, the account hears of it when play begins anew.</summary>
    private async AsyncTask HandOver(PurchaseDynamicModel purchase)
    {
        if (!await handover.HandOver(GrantOf(purchase)) || !scene.Exists()) return;
        var call = calls.Create<CallClosePurchase>();
        call.Id = purchase.id;
        await call.Answer();
    }
}

public sealed class AccountPurchasesModule : GameModule
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<AccountPurchases>().SingleInstance();
        builder.AddGrants<AccountPurchases>(AccountPurchases.Source, purchases => purchases.FindAll());
    }
}
